/// <summary>
/// A variable that the server keeps for the player. What is set here shows only once the server has told the new value.
/// </summary>
[Authored]
public class CachedUserVar
{
    [ChartDef("CraftableItem")] public string userVarDefId = "";

    /// <summary>The item's own table, which is refilled in place.</summary>
    private Dictionary<int, long>? _values;
    private MyUserInfo? _owner;
    private readonly List<UserVarSetOperation> _pendingSetOperations = [];

    public CachedUserVar() { }

    public CachedUserVar(string userVarDefId) => this.userVarDefId = userVarDefId;

    public long Value
    {
        get => GetValue(0);
        set => SetValue(0, value, 0);
    }

    public long this[int key]
    {
        get => GetValue(key);
        set => SetValue(key, value, 0);
    }

    /// <summary>The default of the variable's def where the player has no value.</summary>
    public long GetValue(int inKey)
    {
        // Another player may have logged in since.
        if (_values is null || _owner != UserManager.Me)
            RefreshCache();
        return _values is not null && _values.TryGetValue(inKey, out long value)
            ? value
            : CraftableItemChartData.GetDefComponentWithDefID<UserVarDefComponent>(userVarDefId)?.defaultValue ?? 0;
    }

    public void RefreshCache()
    {
        _owner = UserManager.Me;
        _values = _owner?.GetUserVar(userVarDefId);
    }

    // --- Setting ------------------------------------------------------------------------------------------------

    public void SetValue(int inKey, long inValue, int inValue2) => UserVarXtHandler.RequestUserVarSet(userVarDefId, inValue, inValue2, inKey);

    /// <summary>Waits for <see cref="ApplyPendingSetOperations"/>. A later value for the same key takes the place of an earlier one.</summary>
    public void SetValueLazy(int inKey, long inValue, int inValue2)
    {
        _pendingSetOperations.RemoveAll(waiting => waiting.Key == inKey);
        _pendingSetOperations.Add(new UserVarSetOperation(inKey, inValue, inValue2));
    }

    public void ApplyPendingSetOperations()
    {
        if (_pendingSetOperations.Count == 0)
            return;
        UserVarXtHandler.RequestUserVarSetBatch(userVarDefId, _pendingSetOperations);
        _pendingSetOperations.Clear();
    }
}

/// <param name="Value2">For the server's own rules.</param>
public readonly record struct UserVarSetOperation(int Key, long Value, int Value2);
