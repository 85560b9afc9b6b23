/// <summary>Two buttons in the same place, of which only one is visible.</summary>
public static class ButtonPair
{
    /// <summary>Swaps the buttons. If the old one was selected by keyboard or gamepad, selects the new one.</summary>
    public static void Swap(SceneObject hidden, SceneObject shown)
    {
        bool isSelected = ReferenceEquals(Focus.Selected, hidden);
        shown.SetActive(true);
        hidden.SetActive(false);
        if (isSelected)
            Focus.Select(shown);
    }
}
