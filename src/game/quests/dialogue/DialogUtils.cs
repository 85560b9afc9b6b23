/// <summary>Finds what somebody has to say.</summary>
public static class DialogUtils
{
    /// <summary>Calls back with the first dialogue of a list that can be had now; not at all without one.</summary>
    public static void GetDialogFromList(SceneObject owner, string listDefId, Action<GraphOwner> callback) { }
}
