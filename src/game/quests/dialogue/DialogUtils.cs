/// <summary>Not built yet: finds the dialogue that a character starts with the player.</summary>
public static class DialogUtils
{
    /// <summary>Will call back with the first dialogue of a list whose conditions are met, or not at all if there is none.</summary>
    public static void GetDialogFromList(SceneObject owner, string listDefId, Action<GraphOwner> callback) { }
}
