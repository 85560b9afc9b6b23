using System.Runtime.InteropServices;

// Calls the hooks of the managed behaviours each frame.
public abstract partial class ManagerBase
{
    private readonly List<ManagedBehaviour> _registeredBehaviours = [];
    private readonly HashSet<ManagedBehaviour> _registered = [];
    private readonly List<ManagedBehaviour> _registeredDisableBehaviours = [];

    /// <summary>True if no behaviour waits for another hook than its update, so that a frame only needs the updates.</summary>
    private bool _settled;
    private bool _someWaitForLocal;

    /// <summary>The behaviours of this manager, in the order of their updates.</summary>
    public IReadOnlyList<ManagedBehaviour> registeredBehaviours => _registeredBehaviours;

    /// <summary>Behaviours whose disable hook runs in the next frame.</summary>
    public IReadOnlyList<ManagedBehaviour> registeredDisableBehaviours => _registeredDisableBehaviours;

    public void RegisterManagedBehaviour(ManagedBehaviour behaviour)
    {
        if (!_registered.Add(behaviour))
            return;
        _registeredBehaviours.Add(behaviour);
        behaviour.CheckForOwnUpdate();
        _settled = false;
    }

    public void UnregisterManagedBehaviour(ManagedBehaviour behaviour)
    {
        if (!_registered.Remove(behaviour))
            return;
        // Searches from the end, because the behaviours of a scene unregister in reverse order.
        _registeredBehaviours.RemoveAt(_registeredBehaviours.LastIndexOf(behaviour));
        _registeredDisableBehaviours.AddIfAbsent(behaviour);
        _settled = false;
    }

    internal bool LeaveDisableQueue(ManagedBehaviour behaviour) => _registeredDisableBehaviours.Remove(behaviour);

    protected override void OnUpdate()
    {
        if (!_inited || !loaded || !Core.Loaded)
            return;
        if (!_settled || (_someWaitForLocal && LocalPlayer.Current.IsBuilt))
            Settle();
        try
        {
            MUpdate();
        }
        catch (Exception exception)
        {
            ReportException(exception, this);
        }
        UpdateBehaviours();
    }

    /// <summary>Calls all pending hooks except the updates, also those of behaviours that register meanwhile.</summary>
    private void Settle()
    {
        RemoveMissing();
        _settled = true;
        for (int i = 0; i < _registeredBehaviours.Count; i++)
            _registeredBehaviours[i].AwakeInternal();
        for (int i = 0; i < _registeredBehaviours.Count; i++)
        {
            if (_registeredBehaviours[i].IsOn)
                _registeredBehaviours[i].OnEnableInternal();
        }
        for (int i = 0; i < _registeredBehaviours.Count; i++)
            _registeredBehaviours[i].StartInternal();
        _someWaitForLocal = !LocalPlayer.Current.IsBuilt;
        for (int i = 0; i < _registeredBehaviours.Count && !_someWaitForLocal; i++)
            _registeredBehaviours[i].StartAfterLocalInternal();
        for (int i = 0; i < _registeredDisableBehaviours.Count; i++)
            _registeredDisableBehaviours[i].OnDisableInternal();
        _registeredDisableBehaviours.Clear();
    }

    private void RemoveMissing()
    {
        if (_registeredBehaviours.RemoveAll(static behaviour => !behaviour.Exists()) > 0)
            _registered.RemoveWhere(static behaviour => !behaviour.Exists());
        for (int i = _registeredDisableBehaviours.Count - 1; i >= 0; i--)
        {
            if (_registeredDisableBehaviours[i].Exists())
                continue;
            _registeredDisableBehaviours.RemoveAt(i);
            LogError("Removing bad disable ManagedBehaviour");
        }
    }

    private void UpdateBehaviours()
    {
        int next = 0;
        while (next < _registeredBehaviours.Count)
        {
            try
            {
                // One try block serves many updates: with thousands of behaviours, one for each would be slow.
                while (next < _registeredBehaviours.Count)
                    UpdateFrom(ref next);
            }
            catch (Exception exception)
            {
                ReportException(exception, next <= _registeredBehaviours.Count ? _registeredBehaviours[next - 1] : this);
            }
        }
    }

    /// <summary>Updates behaviours until the list changes: after that, the places in the list may be different.</summary>
    private void UpdateFrom(ref int next)
    {
        var behaviours = CollectionsMarshal.AsSpan(_registeredBehaviours);
        do
        {
            var behaviour = behaviours[next++];
            if (behaviour.IsReady)
                behaviour.Update();
            else
                _settled = false;
        }
        while (next < behaviours.Length && _settled);
    }

    internal static void ReportException(Exception exception, BehaviourBase context)
    {
        Dbg.LogError("#Core# Exception in managed behaviour", context);
        Dbg.LogException(exception, context);
    }
}
