/// <summary>Changes the plan for the selected room, and shows what that costs.</summary>
public class UI_SanctuaryExpansionRoomControlPanel : BehaviourBase
{
    private const float FadeSeconds = 0.25f;
    /// <summary>
    /// Limits how many item costs are drawn, not how many are checked. _requirements needs at least
    /// this many entries, because SetRoomCosts indexes it up to this limit.
    /// </summary>
    private const int ItemRows = 3;

    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _editHeaderText;
    [Authored] private SceneObject _groupEdit;
    [Authored] private SceneObject _groupRoom;
    [Authored] private SceneObject _groupExpansion;
    [Authored] private KxToggleSlider _roomToggle;
    [Authored] private KxTextLabel _roomValueText;
    [Authored] private KxToggleSlider _expansionToggle;
    [Authored] private KxTextLabel _expansionValueText;
    [Authored] private SceneObject _groupBuild;
    [Authored] private KxTextLabel _upgradeDetailsText;
    [Authored] private KxToggleSlider _addRoomButton;
    [Authored] private KxToggleSlider _expandRoomButton;
    [Authored] private SceneObject _timeRequirement;
    [Authored] private KxTextLabel _timeRequirementText;
    [Authored] private SceneObject _workerRequirement;
    [Authored] private KxTextLabel _workerRequirementText;

    /// <summary>Why the switch can't be used, if the prices don't say it.</summary>
    [Authored] private KxTextLabel _obstacleText;

    /// <summary>Rows for what the player must have.</summary>
    [Authored] private List<UI_ItemCraftRequirement> _requirements = [];

    /// <summary>
    /// The room that the switch handlers change. Setup stores it before anything can return early,
    /// so the handlers refer to the room selected last.
    /// </summary>
    private int _roomIndex;

    private static SanctuaryController? Home => SanctuaryController.instance;

    protected override void OnCreate()
    {
        _roomToggle.onValueChanged.Add(BtnClicked_RoomToggle);
        _expansionToggle.onValueChanged.Add(BtnClicked_ExpansionToggle);
        _addRoomButton.onValueChanged.Add(BtnClicked_PurchaseRoomToggle);
        _expandRoomButton.onValueChanged.Add(BtnClicked_PurchaseExpansionToggle);
    }

    /// <param name="inRoomButton">Null if the floor doesn't have the room. Then the panel stays hidden.</param>
    public void Setup(int inRoomIndex, UI_SanctuaryExpansionRoomButton? inRoomButton)
    {
        // Hidden first, so that both early exits below leave the panel invisible. Only the tween
        // at the end of Setup brings it back.
        _canvasGroup.Alpha = 0;
        _roomIndex = inRoomIndex;
        _editHeaderText.Text = Markup.Literal(inRoomButton.OrNull()?.RoomName);
        if (!inRoomButton.Exists() || Home.OrNull() is not { } home)
            return;
        // The entrance can't be switched off, even when owned. Its edit group therefore appears
        // only if its expansion is owned.
        bool canSwitchRoom = inRoomButton.IsRoomOwned && !SanctuaryController.GetIsEntranceRoom(inRoomIndex);
        _groupEdit.SetActive(canSwitchRoom || inRoomButton.IsExpansionOwned);
        _groupRoom.SetActive(canSwitchRoom);
        _groupExpansion.SetActive(inRoomButton.IsExpansionOwned);
        // Showing a room must not edit the plan. With callbacks, these calls could run the
        // handlers below and record changes that the player never made.
        _roomToggle.Set(inRoomButton.IsRoomOn, sendCallback: false);
        _expansionToggle.Set(inRoomButton.IsExpansionOn, sendCallback: false);
        // Needed here because the silent calls above don't reach the handlers that otherwise
        // rewrite these texts.
        ShowValues();

        bool isNewRoom = !inRoomButton.IsRoomOwned;
        // A room is either built or enlarged, never both at once: the definition, the visible
        // switch and the heading all follow isNewRoom. The result can be null, which hides the
        // build group.
        var work = isNewRoom ? home.GetExpansionDef(inRoomIndex) : home.GetUpgradeDef(inRoomIndex);
        // The content doesn't sell every room of every house.
        _groupBuild.SetActive(work is not null && (isNewRoom || !inRoomButton.IsExpansionOwned));
        _addRoomButton.SceneObject.SetActive(isNewRoom);
        _expandRoomButton.SceneObject.SetActive(!isNewRoom);
        _upgradeDetailsText.Text = LocalizationChartData.Format(
            isNewRoom ? LocalizationDefDefines.EXPANSION_BUILD : LocalizationDefDefines.EXPANSION_ENLARGE, Markup.Literal(inRoomButton.RoomName));
        // Without a price this returns true and leaves the cost rows untouched; if there is no
        // definition at all, the build group around them is hidden anyway.
        bool isPaid = SetRoomCosts(work?.GetComponent<PurchaseableDefComponent>());
        // Restores the switch from the plan, so an order made earlier still shows when the player
        // comes back to the room.
        _addRoomButton.Set(home.IsPurchasingRoom(inRoomIndex), sendCallback: false);
        _expandRoomButton.Set(home.IsPurchasingRoomUpgrade(inRoomIndex), sendCallback: false);
        // Nobody can order what somebody is building already.
        bool isOrdered = VazozorController.instance.GetJobAt(inRoomIndex) is not null;
        // Two conditions in one: a worker is available, and no job is running at this room. The
        // obstacle text below separates them again.
        bool isFree = UI_SanctuaryExpansionRoomButton.IsVazozorAvailable && !isOrdered;
        _addRoomButton.Interactable = inRoomButton.IsRoomConnected && isFree && isPaid;
        _expandRoomButton.Interactable = isFree && isPaid;
        // The first matching reason wins: not connected, then already ordered, then no worker. For
        // an unconnected room it names the one to build first: with purchasedRoomIdx at 2, that is
        // room 3. Missing items give no text, because the cost rows show them.
        ShowObstacle(isNewRoom && !inRoomButton.IsRoomConnected
            ? LocalizationChartData.Format(LocalizationDefDefines.EXPANSION_NOTNEXT, Markup.Literal(home.GetRoomIdForUI(home.purchasedRoomIdx + 1)))
            : isFree ? "" : LocalizationChartData.GetString(
                isOrdered ? LocalizationDefDefines.EXPANSION_ORDERED : LocalizationDefDefines.EXPANSION_NOWORKER));
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    private void ShowObstacle(string text)
    {
        _obstacleText.Text = text;
        // Empty text hides the whole label object, so callers pass "" to say that nothing stands
        // in the way.
        _obstacleText.SceneObject.SetActive(text.Length > 0);
    }

    /// <summary>Writes beside the two switches how they stand.</summary>
    private void ShowValues()
    {
        // Reads the switches themselves, not the plan, so call it after the switches have their
        // new state.
        _roomValueText.Text = LocalizationChartData.GetString(
            _roomToggle.isOn ? LocalizationDefDefines.EXPANSION_ON : LocalizationDefDefines.EXPANSION_OFF);
        _expansionValueText.Text = LocalizationChartData.GetString(
            _expansionToggle.isOn ? LocalizationDefDefines.EXPANSION_LARGE : LocalizationDefDefines.EXPANSION_NORMAL);
    }

    /// <summary>Shows a price.</summary>
    /// <returns>Whether the player has all things for it.</returns>
    public bool SetRoomCosts(PurchaseableDefComponent? inCost)
    {
        // No price counts as met, so a missing cost component doesn't block the switch by itself.
        if (inCost is null)
            return true;
        _timeRequirement.SetActive(false);
        _workerRequirement.SetActive(false);
        // Rows are reused from room to room. Hiding them all first keeps a shorter price from
        // showing leftovers of a longer one.
        _requirements.ForEach(static row => row.SceneObject.SetActive(false));
        bool isMet = true;
        int row = 0;
        foreach (var cost in inCost.Cost)
        {
            // Time is only displayed. It is not something the player owns, so it has no influence
            // on the result.
            if (cost.itemDefID == CraftableItemDefDefines.COST_TIME)
            {
                _timeRequirement.SetActive(true);
                _timeRequirementText.Text = ExpansionTime.ToText(cost.count);
            }
            else if (cost.itemDefID == CraftableItemDefDefines.COST_WORKER)
            {
                _workerRequirement.SetActive(true);
                var workers = VazozorController.instance;
                int free = workers.GetAllVazozorsAvailable();
                // Free workers out of all: 1 free and 2 working gives "1/3". A shortage doesn't
                // change the return value, because Setup checks for a free worker separately.
                _workerRequirementText.Text = $"{free}/{free + workers.GetAllVazozorsWorking()}";
            }
            else
            {
                // Checked before the row limit, so a fourth item that gets no row can still make
                // the price unmet. Without a signed-in user the count is 0.
                isMet &= (UserManager.Me?.Inventory.GetItemCount(cost.itemDefID) ?? 0) >= cost.count;
                if (row >= ItemRows)
                    continue;
                _requirements[row].SceneObject.SetActive(true);
                // The row index advances only for items, so time and worker costs leave no gaps
                // between the rows.
                _requirements[row++].Setup(cost, 1);
            }
        }
        return isMet;
    }

    /// <summary>A room that is switched off is not enlarged either.</summary>
    public void BtnClicked_RoomToggle(bool inOn)
    {
        ShowValues();
        CoreMessageManager.SendMessage(new SanctuaryRoomToggleBtnPrssed());
        if (inOn)
        {
            Home.OrNull()?.SetEnabledRoom(_roomIndex);
            return;
        }
        Home.OrNull()?.SetDisabledRoom(_roomIndex);
        // Unlike in Setup, callbacks are left on, so that the expansion's handler takes the
        // enlargement out of the plan as well. That handler touches the room switch only when
        // turning on, so the two don't call each other endlessly.
        _expansionToggle.Set(false);
        // The switch is visible only for a room that is already owned. A hidden one has no
        // enlargement order to withdraw here.
        if (_expandRoomButton.SceneObject.Active)
            _expandRoomButton.Set(false);
    }

    public void BtnClicked_ExpansionToggle(bool inOn)
    {
        ShowValues();
        if (!inOn)
        {
            Home.OrNull()?.SetDowngrade(_roomIndex);
            return;
        }
        Home.OrNull()?.SetUpgrade(_roomIndex);
        // An enlarged room has to be on, so this also switches the room on, the counterpart of
        // switching off in BtnClicked_RoomToggle.
        _roomToggle.Set(true);
    }

    /// <summary>
    /// The plan holds one new room at a time, given by its index; -1 withdraws it. The window's
    /// CostOf prices a new room only from index 1 upwards.
    /// </summary>
    public void BtnClicked_PurchaseRoomToggle(bool inOn) => Home.OrNull()?.SetPurchaseRoom(inOn ? _roomIndex : -1);

    public void BtnClicked_PurchaseExpansionToggle(bool inOn)
    {
        // Here the room index stays the same in both cases, and the second argument says whether
        // the enlargement is ordered (1) or withdrawn (0).
        Home.OrNull()?.SetPurchaseUpgrade(_roomIndex, inOn ? 1 : 0);
        if (inOn)
            _roomToggle.Set(true);
    }
}
