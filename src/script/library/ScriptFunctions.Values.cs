using System;
using System.Collections.Generic;

namespace CV.Core;

/// <remarks>Functions that make values, show what they are, and evaluate expressions.</remarks>
public static partial class ScriptFunctions
{
    private const int MaxEvaluations = 1000;

    public static FVector2 Vec2(FixedPointNumber x_ = default, FixedPointNumber y_ = default) => new(x_, y_);

    public static FVector3 Vec3(FixedPointNumber x_ = default, FixedPointNumber y_ = default, FixedPointNumber z_ = default) =>
        new(x_, y_, z_);

    /// <summary>The length of the way from point to point.</summary>
    public static FixedPointNumber PathLength(FVector3[] points_)
    {
        if (points_.Length < 2) throw new InvalidOperationException("points_.Length < 2");
        FixedPointNumber length = FixedPointNumber.Zero;
        for (int i = 1; i < points_.Length; i++) length += FVector3.Distance(points_[i - 1], points_[i]);
        return length;
    }

    public static FTransform Tx(FVector3 position_ = default, FVector3 rotation_ = default, FVector3? scale_ = null) =>
        new(position_, rotation_, scale_);

    public static FRectangle Rect(
        FixedPointNumber x_ = default, FixedPointNumber y_ = default, FixedPointNumber w_ = default, FixedPointNumber h_ = default) =>
        new(x_, y_, w_, h_);

    /// <summary>1 is full, as with <see cref="HSVA"/>. Without alpha, the colour is opaque.</summary>
    public static CVColor RGBA(
        FixedPointNumber r_ = default, FixedPointNumber g_ = default, FixedPointNumber b_ = default, FixedPointNumber? a_ = null) =>
        new(r_, g_, b_, a_ ?? FixedPointNumber.One);

    /// <summary>255 is full.</summary>
    public static CVColor RGBAi(int r_ = 0, int g_ = 0, int b_ = 0, int a_ = 255)
    {
        return new(Channel(r_), Channel(g_), Channel(b_), Channel(a_));

        static FixedPointNumber Channel(int value) => value.ToFixedPointNumber() / 255;
    }

    /// <summary>The hue counts degrees.</summary>
    public static CVColor HSVA(
        FixedPointNumber h_ = default, FixedPointNumber s_ = default, FixedPointNumber v_ = default, FixedPointNumber? a_ = null)
    {
        CVColor.HSVtoRGB(h_, s_, v_, out FixedPointNumber r, out FixedPointNumber g, out FixedPointNumber b);
        return RGBA(r, g, b, a_);
    }

    public static DateTime DateTimeFromTicks(object? ticks_) =>
        ticks_.UnwrapGettable() is DateTime date ? date : new DateTime(ScriptConvert.Convert<long>(ticks_));

    public static TimeSpan TimeSpanFromTicks(object? ticks_) =>
        ticks_.UnwrapGettable() is TimeSpan span ? span : new TimeSpan(ScriptConvert.Convert<long>(ticks_));

    /// <summary>The expression itself, to be evaluated later.</summary>
    public static Expression Exp(IScriptInspectable? scope_, Expression expression_) => expression_;

    /// <summary>Evaluates until there is nothing more to evaluate, in the scope that the second expression gives, if any.</summary>
    public static object? Eval(IScriptInspectable? scope_, Expression expression_, Expression? newScope_ = null)
    {
        object? value = expression_.Evaluate(scope_);
        if (newScope_ is not null) scope_ = ScriptConvert.Convert<IScriptInspectable?>(newScope_.Evaluate(scope_)) ?? scope_;
        for (int i = 0; value is not null && ScriptConvert.TryConvert(value, out IEvaluatable? evaluatable) && evaluatable is not null; i++)
        {
            if (i == MaxEvaluations) throw new InvalidOperationException($"{expression_} never gives a plain value");
            value = evaluatable.Evaluate(scope_);
        }
        return value is IReadOnlyDictionary<string, Expression> expressions ? expressions.Evaluate(scope_) : value;
    }

    /// <summary>Keeps a gettable, such as a function without parameters, from being read on the way.</summary>
    public static PreventGettableUnwrap? NoUnwrap(IScriptInspectable? scope_, Expression? expression_ = null) =>
        expression_ is null ? null : new PreventGettableUnwrap(expression_.Evaluate(scope_));

    public static TagTest TagTest(IScriptInspectable? scope_, Expression? test_ = null) => new(test_);

    public static object? Get(object? value_) => value_.UnwrapGettable();

    public static long Hash(string? text_) => text_.GetDeterministicHashCode();

    public static Type? TypeOf(object? value_) => value_?.GetType();

    public static string ScriptTypeOf(object? value_, bool full_ = false) =>
        value_ is Type type ? type.DeclarationName(full_) : value_.GetTypeDeclarationName(full_);

    public static string B64Encode(object? value_) =>
        CVSerializer.SerializeAndBase64Encode(ScriptValues.Plain(value_), SerializableTypes.Instance);

    public static object? B64Decode(string? text_) =>
        CVDeserializer.Base64DecodeAndDeserialize<object>(text_, SerializableTypes.Instance);
}
