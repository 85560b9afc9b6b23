/// <summary>Base of windows that exist as long as the program runs.</summary>
public abstract class UI_GlobalWindow<T> : UI_Window where T : UI_GlobalWindow<T>
{
    private static T? _instance;

    public static T? instance => _instance.OrNull();

    /// <summary>
    /// The copy set last wins, even while an older one still exists.
    /// </summary>
    protected override void SetInstanceInternal() => _instance = this as T;

    protected override void UnsetInstanceInternal()
    {
        // A newer copy may have taken the field already, and an older one that goes must not clear
        // it.
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    protected override void MStart()
    {
        base.MStart();
        if (!_destroyOnClose)
            return;
        Dbg.LogError("Global Windows Should not Destroy OnClose. Correcting", this);
        _destroyOnClose = false;
    }
}
