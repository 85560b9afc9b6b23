/// <summary>What the Enter key does in the forms of the login.</summary>
internal static class FormKeys
{
    /// <summary>
    /// Enter presses this button after a click on a box of its form. Otherwise Enter would take the tick away again. Players who have come to the
    /// box by keys stay there.
    /// </summary>
    internal static void TakeEnterKey(this Button button)
    {
        if (!Focus.IsMarked && button.Interactable)
            Focus.Select(button.SceneObject);
    }
}
