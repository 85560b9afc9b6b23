// The stage beside the lists. It shows the selected item, or the player's creature in the clothing of the draft.
public partial class UI_Window_Inventory
{
    /// <summary>Things of these tabs are shown from the front only. The player can't turn them or come nearer.</summary>
    private const int FirstStillTab = 2, LastStillTab = 5;

    private ItemStage? _stage;

    private void LoadStage() => _stage = ItemStage.Load(this, _stagePositioner, ShowCreature);

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        yield return _stage?.WaitUntilReady();
        PlayOpenAnimation();
    }

    /// <summary>Brings the creature onto the stage, unless it is there already.</summary>
    private void ShowCreature() => _stage?.Stage.OrNull()?.SpawnAvatar(CurrentActorInfoDraft).FireAndForget();

    private void RemoveStage()
    {
        _stage?.Leave();
        _stage = null;
    }

    private void ShowCategoryOnStage(int index)
    {
        bool isFree = index is < FirstStillTab or > LastStillTab;
        _stagePositioner.SetSpinEnabled(isFree);
        _stagePositioner.SetZoomEnabled(isFree);
        OnItemSelected(null);
    }

    private void OnItemSelected(Item? item) => _stage?.Stage.OrNull()?.SetItem(item).FireAndForget();

    private void OnClothingEquip(ActorInfoClothingItem worn, bool isEquipped)
    {
        if (CurrentActorInfoDraft is { } draft)
            _stage?.Stage.OrNull()?.SetClothing(draft);
    }

    public override void OnShow()
    {
        base.OnShow();
        _stagePositioner.Enabled = true;
        ShowCreature();
    }

    public override void OnHide()
    {
        base.OnHide();
        _stagePositioner.Enabled = false;
    }
}
