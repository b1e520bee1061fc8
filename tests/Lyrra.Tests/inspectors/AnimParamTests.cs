using System.Collections.Generic;
using Corvane.Kelvar;
using CV.Core;
using CV.Praxel;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class AnimParamTests
{
    [Fact]
    public void Parameters_of_an_animator_are_values()
    {
        var puppet = new Puppet();
        Context scope = Context.Create().Set("this", puppet).Set("value_scope", "UX");
        foreach (string type in new[] { "bool", "trigger", "float", "int" })
        {
            var proto = new ProtoAnimParamValue { Name = "jump", Type = type };
            IBindableValue value = Make(proto, scope)!;
            value.Set(1);
            Make(proto, null)!.Set(1);
            Assert.Equal(("jump", "UX", false), (value.ScriptGet("name"), value.Scope, ScriptConvert.Convert<bool>(value.Get())));
        }
        Assert.Equal(["SetBool True", "SetTrigger True", "SetFloat 1", "SetInteger 1"], puppet.Calls);
        Assert.Null(Make(new ProtoAnimParamValue { Type = "Bool" }, scope));
    }

    private static IBindableValue? Make(ProtoAnimParamValue proto, IScriptInspectable? context) =>
        (IBindableValue?)proto.CreateValueInstance(context, "SIM", new CallbackToken());

    private sealed class Puppet : ScriptableUXObject
    {
        public List<string> Calls { get; } = [];

        public override void SetTrigger(string param, bool value) => Calls.Add($"{nameof(SetTrigger)} {value}");

        public override void SetBool(string param, bool value) => Calls.Add($"{nameof(SetBool)} {value}");

        public override void SetFloat(string param, float value) => Calls.Add($"{nameof(SetFloat)} {value}");

        public override void SetInteger(string param, int value) => Calls.Add($"{nameof(SetInteger)} {value}");
    }
}
