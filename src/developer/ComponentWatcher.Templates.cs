using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Text;
using Stage;

namespace CV.Engine;

public partial class ComponentWatcher
{
    /// <summary>Looks at one component of an object.</summary>
    public interface IWatcher
    {
        /// <summary>Finds the component, and takes its present state as known.</summary>
        void Initialize(SceneObject sceneObject);

        void Clear();

        /// <summary>Whether anything has changed since the last look.</summary>
        bool Update();

        bool Matches(IWatcherTemplate template);

        void AppendTo(StringBuilder text);
    }

    /// <summary>Says what to look at in components of one type.</summary>
    public interface IWatcherTemplate
    {
        IWatcher Create();

        bool TryCreate<T>([NotNullWhen(true)] out IWatcher? watcher) where T : Component;

        bool CanWatch<T>() where T : Component;
    }

    /// <summary>A template that is put together property by property.</summary>
    public sealed class Builder<TComponent> : IWatcherTemplate where TComponent : Component
    {
        private readonly List<IPropertyTemplate> _properties = [];

        private interface IPropertyTemplate
        {
            IPropertyWatcher Create();
        }

        private interface IPropertyWatcher
        {
            void Reset(TComponent? component);

            bool Update(TComponent? component);

            bool Matches(IPropertyTemplate template);

            void AppendTo(StringBuilder text);
        }

        public void Register<T>(Func<TComponent, T> get, string name) => _properties.Add(new PropertyTemplate<T>(get, name));

        public void RegisterEnum<T>(Func<TComponent, T> get, string name) where T : struct, Enum => Register(get, name);

        public IWatcher Create() => Create<TComponent>();

        /// <param name="T">The component's own type, or one that it is looked for by.</param>
        public IWatcher Create<T>() where T : Component => new Watcher<T>(_properties.ConvertAll(static property => property.Create()));

        public bool CanWatch<T>() where T : Component => typeof(TComponent).IsAssignableFrom(typeof(T));

        public bool TryCreate<T>([NotNullWhen(true)] out IWatcher? watcher) where T : Component
        {
            watcher = CanWatch<T>() ? Create<T>() : null;
            return watcher is not null;
        }

        private sealed record PropertyTemplate<T>(Func<TComponent, T> Get, string Name) : IPropertyTemplate
        {
            public IPropertyWatcher Create() => new PropertyWatcher<T>(this);
        }

        private sealed class PropertyWatcher<T>(PropertyTemplate<T> property) : IPropertyWatcher
        {
            private T? _cached;

            public void Reset(TComponent? component) => _cached = component != null ? property.Get(component) : default;

            public bool Update(TComponent? component)
            {
                T? before = _cached;
                Reset(component);
                return !EqualityComparer<T?>.Default.Equals(before, _cached);
            }

            public bool Matches(IPropertyTemplate template) => property.Equals(template);

            public void AppendTo(StringBuilder text) => text.AppendLine($"    {property.Name}: {_cached switch
            {
                null => "<null>",
                string word => $"\"{word.Replace("\\", "\\\\").Replace("\"", "\\\"")}\"",
                _ => _cached.ToString(),
            }}");
        }

        private sealed class Watcher<T>(List<IPropertyWatcher> properties) : IWatcher where T : Component
        {
            private TComponent? _component;

            public void Initialize(SceneObject sceneObject)
            {
                _component = sceneObject.Get<T>() as TComponent;
                if (_component != null) properties.ForEach(property => property.Reset(_component));
            }

            public void Clear() => _component = null;

            /// <summary>Each property is looked at, also after the first that has changed.</summary>
            public bool Update()
            {
                bool hasChanged = false;
                if (_component == null) return false;
                foreach (IPropertyWatcher property in properties) hasChanged |= property.Update(_component);
                return hasChanged;
            }

            public bool Matches(IWatcherTemplate template)
            {
                if (template is not Builder<TComponent> builder || builder._properties.Count != properties.Count) return false;
                for (int i = 0; i < properties.Count; i++)
                {
                    if (!properties[i].Matches(builder._properties[i])) return false;
                }
                return true;
            }

            public void AppendTo(StringBuilder text)
            {
                if (_component == null)
                {
                    text.AppendLine($"{typeof(T).Name} component not available");
                    return;
                }
                Type actual = _component.GetType();
                if (typeof(TComponent) != typeof(T)) text.Append($"({typeof(TComponent).Name})");
                if (typeof(T) != actual) text.Append($"({typeof(T).Name})");
                text.AppendLine($"{actual.Name}:");
                foreach (IPropertyWatcher property in properties) property.AppendTo(text);
            }
        }
    }
}
