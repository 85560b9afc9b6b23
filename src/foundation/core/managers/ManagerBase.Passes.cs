using System.Runtime.InteropServices;

// What a manager does for its managed behaviours each frame.
public abstract partial class ManagerBase
{
    private readonly List<ManagedBehaviour> _registeredBehaviours = [];
    private readonly HashSet<ManagedBehaviour> _registered = [];
    private readonly List<ManagedBehaviour> _registeredDisableBehaviours = [];

    /// <summary>Every behaviour waits for nothing but its updates, so that a frame needs no other pass.</summary>
    private bool _settled;
    private bool _someWaitForLocal;

    /// <summary>In the order of their updates.</summary>
    public IReadOnlyList<ManagedBehaviour> registeredBehaviours => _registeredBehaviours;

    /// <summary>Those whose disable hook runs in the next frame.</summary>
    public IReadOnlyList<ManagedBehaviour> registeredDisableBehaviours => _registeredDisableBehaviours;

    public void RegisterManagedBehaviour(ManagedBehaviour behaviour)
    {
        if (!_registered.Add(behaviour))
            return;
        _registeredBehaviours.Add(behaviour);
        behaviour.LearnClass();
        _settled = false;
    }

    public void UnregisterManagedBehaviour(ManagedBehaviour behaviour)
    {
        if (!_registered.Remove(behaviour))
            return;
        // From the end: a scene's behaviours leave in the reverse order of their coming.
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

    /// <summary>Every pass but the updates. A behaviour that joins during a pass is visited by that pass too.</summary>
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
                // The guard stands outside the loop: thousands of updates must not each pay for it.
                while (next < _registeredBehaviours.Count)
                    UpdateFrom(ref next);
            }
            catch (Exception exception)
            {
                ReportException(exception, next <= _registeredBehaviours.Count ? _registeredBehaviours[next - 1] : this);
            }
        }
    }

    /// <summary>Goes on until the list changes: then its places may have moved.</summary>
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

    internal static void ReportException(Exception exception, BehaviourBase where)
    {
        Dbg.LogError("#Core# Exception in managed behaviour", where);
        Dbg.LogException(exception, where);
    }
}
