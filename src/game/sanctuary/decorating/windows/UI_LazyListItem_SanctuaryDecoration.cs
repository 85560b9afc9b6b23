/// <summary>A piece of furniture. A click puts it into the home or takes it out, and it can be dragged into the home.</summary>
public class UI_LazyListItem_SanctuaryDecoration : UI_LazyListItem_Item
{
    private const float Greyed = 0.45f;

    [Authored] private SceneObject? _roomGroup;
    [Authored] private UI_Tooltip? _roomTooltip;
    [Authored] private SceneObject _equippedIcon;

    // While the item can't be placed, the row is pale, and its picture grey.
    [Authored] private AlphaGroup _uiEffect;
    [Authored] private GraphicEffect _pictureEffect;
    [Authored] private TamselAudioInfo _equipSound = new();
    [Authored] private TamselAudioInfo _unequipSound = new();

    private bool _isEquipped;

    public override void Setup(Action<UI_LazyListItem<Item>> inOnClicked, Item inData, UI_LazyItemList<Item> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        Refresh();
    }

    public override void Refresh()
    {
        base.Refresh();
        if (Data is null)
            return;
        var controller = SanctuaryController.instance;
        _isEquipped = controller.OrNull()?.ItemIsEquipped(Data) == true;
        _equippedIcon.SetActive(_isEquipped);
        _roomGroup.OrNull()?.SetActive(_isEquipped);
        if (_isEquipped)
            _roomTooltip.OrNull()?.SetOverridingText(Markup.Literal(controller!.GetRoomIdForUI(Data)));
        // Only rooms have walls and floors to cover, and walls for pictures.
        bool needsRoom = SanctuaryController.IsRoomMaterial(Data.GetDefComponent<SanctuaryItemCategoryDefComponent>()?.category)
            || !_isEquipped && Data.GetDefComponent<SanctuaryItemDefComponent>() is { isWallObject: true };
        bool isUsable = !needsRoom || controller.OrNull() is { isInterior: true };
        Button.OrNull()?.Interactable = isUsable;
        Button.OrNull()?.SetIsOnNoNotify(_isEquipped);
        _uiEffect.Alpha = isUsable ? 1 : Greyed;
        _pictureEffect.Kind = isUsable ? EffectKind.None : EffectKind.Grey;
    }

    /// <summary>Does nothing: the button shows whether the item is in the home.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }

    protected override void OnClicked()
    {
        base.OnClicked();
        if (Data is null || SanctuaryController.instance.OrNull() is not { } controller)
            return;
        if (_isEquipped && !controller.GetIsInCurrentRoom(Data))
        {
            AskToMove(controller, Data).FireAndForget();
            return;
        }
        (_isEquipped ? _unequipSound : _equipSound).Play(SceneObject);
        if (_isEquipped)
            controller.RemoveFromUI(Data);
        else
            controller.SpawnFromUI(Data, inWasDragged: false);
        Refresh();
    }

    /// <summary>
    /// Asks before an item goes away from a place that the player doesn't see. It then comes into this room, unless it belongs on a wall and
    /// there is none.
    /// </summary>
    private static async Task AskToMove(SanctuaryController home, Item item)
    {
        string question = LocalizationChartData.Format(LocalizationDefDefines.DECORATE_ELSEWHERE, Markup.Literal(home.GetRoomIdForUI(item)));
        string name = item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        bool isSure = await UI_Window_YesNoPopup.Ask(question, name);
        if (!isSure || !home.Exists() || !home.ItemIsEquipped(item))
            return;
        home.RemoveFromUI(item);
        if (home.isInterior || item.GetDefComponent<SanctuaryItemDefComponent>() is not { isWallObject: true })
            home.SpawnFromUI(item, inWasDragged: false);
    }

    /// <summary>Puts the item into the home, where the player goes on dragging it. If it stands elsewhere, the player is asked first.</summary>
    public void DragOut()
    {
        if (Data is null || Button.OrNull() is not { Interactable: true } || SanctuaryController.instance.OrNull() is not { } controller)
            return;
        if (!_isEquipped)
            controller.SpawnFromUI(Data, inWasDragged: true);
        else if (!controller.GetIsInCurrentRoom(Data))
            AskToMove(controller, Data).FireAndForget();
    }
}

/// <summary>Lets the player drag a piece of furniture from the list into the home.</summary>
public class UI_FurnitureDragHandler : BehaviourBase, IBeginDrag, IDrag, IEndDrag
{
    [Authored] private UI_LazyListItem_SanctuaryDecoration _listItem;

    /// <summary>Fingers also scroll the list: only a drag to the side takes the piece out of it.</summary>
    public void OnBeginDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        bool isFinger = pointer.Id >= 0;
        if (!isFinger || MathF.Abs(way.X) >= MathF.Abs(way.Y) || GetInParents<ScrollView>().OrNull() is not { } list)
        {
            _listItem.DragOut();
            return;
        }
        // The list gets the rest of the drag, because this cell may soon show another piece.
        Pointers.Send<IPointerUp>(pointer.Pressed, pointer, static (to, e) => to.OnPointerUp(e));
        (pointer.Pressed, pointer.Dragged) = (null, list.SceneObject);
        Pointers.Send<IBeginDrag>(list.SceneObject, pointer, static (to, e) => to.OnBeginDrag(e));
    }

    public void OnDrag(PointerEvent pointer) { }

    public void OnEndDrag(PointerEvent pointer) { }
}
