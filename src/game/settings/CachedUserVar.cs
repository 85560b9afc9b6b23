/// <summary>A variable of the player on the server. A new value only counts once the server has confirmed it.</summary>
[Authored]
public class CachedUserVar
{
    [ChartDef("CraftableItem", Needs = typeof(UserVarDefComponent))] public string userVarDefId = "";

    /// <summary>The dictionary of the inventory item. The item updates it.</summary>
    private Dictionary<int, long>? _values;
    private MyUserInfo? _owner;

    /// <summary>The default value of the variable, once it was needed. Some variables are read in each frame.</summary>
    private long? _usual;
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

    /// <summary>The value for a key. Without one, the default value of the variable.</summary>
    public long GetValue(int inKey)
    {
        // Another player may have logged in since the last call.
        if (_values is null || _owner != UserManager.Me)
            RefreshCache();
        return _values is not null && _values.TryGetValue(inKey, out long value)
            ? value
            : (_usual ??= CraftableItemChartData.GetDefComponentWithDefID<UserVarDefComponent>(userVarDefId)?.defaultValue) ?? 0;
    }

    public void RefreshCache()
    {
        _owner = UserManager.Me;
        _values = _owner?.GetUserVar(userVarDefId);
    }

    public void SetValue(int inKey, long inValue, int inValue2) => UserVarXtHandler.RequestUserVarSet(userVarDefId, inValue, inValue2, inKey);

    /// <summary>Sets a value later, when <see cref="ApplyPendingSetOperations"/> is called. Replaces a waiting value for the same key.</summary>
    [NotYetUsed("For values that change many times a second. SetValue sends each change.")]
    public void SetValueLazy(int inKey, long inValue, int inValue2)
    {
        _pendingSetOperations.RemoveAll(waiting => waiting.Key == inKey);
        _pendingSetOperations.Add(new UserVarSetOperation(inKey, inValue, inValue2));
    }

    [NotYetUsed("For values that change many times a second. SetValue sends each change.")]
    public void ApplyPendingSetOperations()
    {
        if (_pendingSetOperations.Count == 0)
            return;
        UserVarXtHandler.RequestUserVarSetBatch(userVarDefId, _pendingSetOperations);
        _pendingSetOperations.Clear();
    }
}

/// <param name="Value2">An additional value for the server.</param>
public readonly record struct UserVarSetOperation(int Key, long Value, int Value2);
