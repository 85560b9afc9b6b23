/// <summary>Shows what the plan for the house costs, and asks whether to apply it.</summary>
public class UI_Window_ExpansionShopConfirmation : UI_MessageWindow<bool>
{
    /// <summary>Warns that furniture goes back into the player's chest.</summary>
    [Authored] private SceneObject _itemRemovalWarning;
    [Authored] private Transform _costItemParent;
    [Authored] private UI_SanctuaryExpansionCostItem _costItemTemplate;

    protected override bool ClosesOnJourney => true;

    /// <summary>
    /// The result arrives through the callback, after this call has returned. Code that depends on
    /// the answer belongs in inOnResult.
    /// </summary>
    public static void OpenWindow(List<(BaseDef? Def, int Count)> inCosts, Action<bool> inOnResult) =>
        CoreWindowManager.OpenWindow<UI_Window_ExpansionShopConfirmation>(window => window.Setup(inCosts, inOnResult));

    public static void QueueWindow(List<(BaseDef? Def, int Count)> inCosts, Action<bool> inOnResult) =>
        CoreWindowManager.QueueWindow<UI_Window_ExpansionShopConfirmation>(CoreWindowManager.QueuePriority.Lowest,
            window => window.Setup(inCosts, inOnResult));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ExpansionShopConfirmation>();

    private void Setup(List<(BaseDef? Def, int Count)> costs, Action<bool> onResult)
    {
        // Compares with true because the controller may be missing; the warning then stays hidden.
        _itemRemovalWarning.SetActive(SanctuaryController.instance.OrNull()?.AnyFurnitureInDowngradingRooms() == true);
        // Closing the window without an answer counts as a no, so the plan is applied only after
        // an explicit yes.
        Expect(onResult, ifClosed: false);
        foreach (var (def, count) in costs)
        {
            // One copy per cost goes under the parent. An empty price adds no rows, as for a plan
            // that only switches rooms on or off.
            var row = _costItemTemplate.Copy(_costItemParent.SceneObject, active: true);
            row.Setup(def, count);
        }
    }

    [Callable] public void BtnClicked_Yes() => Answer(true);
    [Callable] public void BtnClicked_No() => Answer(false);
}

/// <summary>One entry of a price.</summary>
public class UI_SanctuaryExpansionCostItem : BehaviourBase
{
    [Authored] private KxTextLabel _itemNameText;
    [Authored] private KxTextLabel _itemCountText;

    public void Setup(BaseDef? inDef, int inCount)
    {
        _itemNameText.Text = inDef?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        // Time is shown as a rounded duration, other costs as a deduction: a count of 5 is written
        // as -5. An unknown definition has an empty name but still shows its number.
        _itemCountText.Text = inDef?.defID == CraftableItemDefDefines.COST_TIME ? ExpansionTime.ToText(inCount, isExact: false)
            : NumberText.Write(-inCount);
    }
}
