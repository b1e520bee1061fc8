using System;
using System.Collections.Concurrent;
using System.Reflection;

namespace CV.Core;

public partial class WeakEvent
{
    /// <summary>Calls a function of a weakly held object, a free function, or another event.</summary>
    public class WeakDelegate : IWeakEventHandler
    {
        // The code that calls a method quickly is made anew for each invoker: one for each method is enough.
        private static readonly ConcurrentDictionary<MethodInfo, MethodInvoker> _invokers_ = new();

        // Most handlers are methods that take what has changed as an object: calling them directly takes a third of the time.
        private static readonly ConcurrentDictionary<MethodInfo, Action<object, object?>?> _listeners_ = new();

        private readonly WeakReference? _target;
        private readonly MethodInvoker? _invoker;
        private readonly Action<object, object?>? _listener;
        private readonly object?[] _args = [];

        public WeakDelegate(Delegate handler)
        {
            if (handler.Target is { } target) _target = new WeakReference(target);
            Method = handler.Method;
            _invoker = _invokers_.GetOrAdd(Method, MethodInvoker.Create);
            if (Method.GetParameters().Length is > 0 and var count) _args = new object?[count];
            _listener = _listeners_.GetOrAdd(Method, MakeListener);
        }

        public WeakDelegate(WeakEvent source) => _target = new WeakReference(source);

        public object? Target => _target?.Target;

        /// <summary>Null for another event.</summary>
        public MethodInfo? Method { get; }

        public bool IsAlive => _target is null || _target.IsAlive;

        public bool HasWork => Method is not null || Target is WeakEvent source && source.HasWork();

        bool IWeakEventHandler.TakesArguments => Method is null ? Target is WeakEvent { PassesArguments: true } : _args.Length > 0;

        public bool Calls(Delegate handler) => Target == handler.Target && Method == handler.Method;

        public void Invoke(object?[] args)
        {
            object? target = Target;
            if (target is null && _target is not null) return;
            if (_invoker is null)
            {
                ((WeakEvent)target!).Invoke(args);
            }
            else if (_listener is not null)
            {
                _listener(target!, args.Length > 0 ? args[0] : null);
            }
            else if (_args.Length == 0)
            {
                _invoker.Invoke(target);
            }
            else
            {
                // An extension method takes its object as the first argument.
                int first = Method!.IsStatic && target is not null ? 1 : 0;
                if (first == 1) _args[0] = target;
                Array.Copy(args, 0, _args, first, Math.Min(args.Length, _args.Length - first));
                try
                {
                    _invoker.Invoke(target, _args.AsSpan());
                }
                finally
                {
                    Array.Clear(_args);
                }
            }
        }

        private static Action<object, object?>? MakeListener(MethodInfo method)
        {
            if (method.IsStatic || method.ReturnType != typeof(void) || method.DeclaringType is not { IsValueType: false } owner) return null;
            if (method.GetParameters() is not [{ } parameter] || parameter.ParameterType != typeof(object)) return null;
            return typeof(WeakDelegate).GetMethod(nameof(Bind), BindingFlags.NonPublic | BindingFlags.Static)!
                .MakeGenericMethod(owner).CreateDelegate<Func<MethodInfo, Action<object, object?>>>()(method);
        }

        private static Action<object, object?> Bind<T>(MethodInfo method) where T : class
        {
            var call = method.CreateDelegate<Action<T, object?>>();
            return (target, argument) => call((T)target, argument);
        }
    }
}
