using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Stage.Tests.UI;

public class DestroyedTests : UITest
{
    /// <summary>Late tweens and scripts still have the components of what is gone.</summary>
    [Fact]
    public void Destroyed_components_read_as_nothing_and_drop_what_is_written()
    {
        List<string> faults = [];
        foreach (Type type in typeof(Canvas).Assembly.GetExportedTypes().Where(IsChecked).OrderBy(type => type.Name))
        {
            var component = (Component)typeof(SceneObject).GetMethod(nameof(SceneObject.Add), 1, [])!.MakeGenericMethod(type)
                .Invoke(Make("gone", new Rect(0, 0, 100, 100)).SceneObject, null)!;
            Engine.Run(frames: 1);
            component.SceneObject.DestroyNow();
            foreach (PropertyInfo property in type.GetProperties())
            {
                string? fault = Try(component, property);
                if (fault is not null) faults.Add($"{type.Name}.{property.Name} {fault}");
            }
        }

        Assert.Equal("", string.Join("\n", faults));
    }

    private static bool IsChecked(Type type) =>
        typeof(Component).IsAssignableFrom(type) && !type.IsAbstract && (type.Namespace == typeof(Canvas).Namespace || type.Namespace == typeof(Label).Namespace);

    private static string? Try(Component component, PropertyInfo property)
    {
        try
        {
            object? before = property.GetValue(component);
            if (property.SetMethod is not { IsPublic: true }) return null;
            if (property.PropertyType.IsValueType && !before!.Equals(Activator.CreateInstance(property.PropertyType))) return $"reads {before}";
            object? written = property.PropertyType == typeof(bool) ? true : property.PropertyType == typeof(int) ? 3
                : property.PropertyType == typeof(float) ? 3f : property.PropertyType == typeof(string) ? "late" : null;
            if (written is null) return null;
            property.SetValue(component, written);
            return Equals(before, property.GetValue(component)) ? null : $"takes {written}";
        }
        catch (Exception error)
        {
            return $"fails: {error.GetBaseException().Message}";
        }
    }
}
