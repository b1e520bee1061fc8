using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The base of all definitions of values.</summary>
public class ProtoValue : ProtoNamed, IProtoValue
{
    public bool LazyDefault = true;

    /// <summary>The bindables whose changes are changes of the value.</summary>
    public Expression? DependsOn;

    public bool CsModify;
    public bool CsShow;

    /// <summary>Whether a calculated value only announces real changes. If not said, it does when there is an effect to run.</summary>
    public bool? Strict;

    /// <summary>Runs when the value changes, with "previous_value" if it declares that.</summary>
    public ProtoEffect? OnChange;

    public Dictionary<string, Expression>? Params;
    public TagCollection? Tags;
    public AdminInfo? Admin;

    public static new readonly StoredMembers<ProtoValue> Stored = new(ProtoNamed.Stored)
    {
        { "Admin", "admin", proto => ref proto.Admin },
        { "CsModify", "cs_modify", proto => ref proto.CsModify },
        { "CsShow", "cs_show", proto => ref proto.CsShow },
        { "DependsOn", "depends_on", proto => ref proto.DependsOn },
        { "LazyDefault", "lazy_default", proto => ref proto.LazyDefault, true },
        { "OnChange", "on_change", proto => ref proto.OnChange },
        { "Params", "params", proto => ref proto.Params },
        { "Strict", "strict", proto => (object?)proto.Strict, (proto, value) => proto.Strict = ScriptConvert.Convert<bool?>(value) },
        { "Tags", "tags", proto => ref proto.Tags },
        new ScriptMembers<ProtoValue>().Value("lazy", proto => proto.Lazy),
    };

    public virtual bool Lazy => LazyDefault;

    protected override StoredMembers Members => Stored;

    /// <summary>Whether <see cref="Strict"/> holds, said or not.</summary>
    protected bool IsStrict => Strict ?? OnChange is not null;

    public virtual IGettable? CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_) =>
        throw new NotImplementedException();

    public virtual IGettable? CreateValueInstance<T>(IScriptInspectable? context, string? scope, CallbackToken dependencyToken) =>
        CreateValueInstance(context, scope, dependencyToken);

    /// <summary>
    /// Leaves a value out of saves as long as it is what its definition plainly says, or the default, and nothing else of it is to be saved.
    /// Initial content that is computed can be another at the next start: such a value is always saved.
    /// </summary>
    protected static void SetupSkipIf<T>(IScriptInspectable? context, object? value, Expression? expression, T? fallback = default)
    {
        if (expression is not (null or LiteralExpression) || value is not ISerializableValue saved || value is not IGettable gettable) return;
        T? initial = expression.EvaluateAs(context, fallback);
        saved.SkipIf = typeof(T).IsValueType && gettable is IGettable<T> typed
            ? () => EqualityComparer<T?>.Default.Equals(typed.Get(), initial) && typed is not Clamped<T> { HasMoreToSave: true }
            : () => ScriptFunctions.EqualTo(gettable, initial);
    }

    /// <summary>The scope for the initial content of a value, which can refer to the value by its name.</summary>
    protected IScriptInspectable? WithName(IScriptInspectable? context, object value) =>
        string.IsNullOrEmpty(Name) || Name == Context.THIS ? context : context.With(Name, value);

    /// <summary>Describes the value for administration tools.</summary>
    public class AdminInfo : StoredObject
    {
        public string? Type;
        public Expression? Values;
        public Expression? Default;
        public Expression? Step;
        public Expression? Min;
        public Expression? Max;

        public static readonly StoredMembers<AdminInfo> Stored = new()
        {
            { "Default", info => ref info.Default },
            { "Max", info => ref info.Max },
            { "Min", info => ref info.Min },
            { "Step", info => ref info.Step },
            { "Type", info => ref info.Type },
            { "Values", info => ref info.Values },
        };

        protected override StoredMembers Members => Stored;

        /// <summary>The name of a value type in a description.</summary>
        public static string ToAdminType(Type type_) =>
            type_ == typeof(bool) ? "bool"
            : type_ == typeof(string) ? "string"
            : type_ == typeof(long) || type_ == typeof(FixedPointNumber) ? "number"
            : throw new ArgumentException("No administration type: " + type_, nameof(type_));

        public Dictionary<string, object?> Evaluate(string? valueName, IScriptInspectable? context)
        {
            var description = new Dictionary<string, object?> { ["name"] = valueName };
            if (Type is not null) description["type"] = Type;
            foreach ((string name, Expression? expression) in new[]
                     {
                         ("values", Values), ("default", Default), ("step", Step), ("min", Min), ("max", Max),
                     })
            {
                if (expression is not null) description[name] = expression.Evaluate(context);
            }
            return description;
        }
    }
}
