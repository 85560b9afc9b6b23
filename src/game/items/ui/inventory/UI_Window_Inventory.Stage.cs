// The stage beside the lists. It shows the selected item, or the player's creature in the clothing of the draft.
public partial class UI_Window_Inventory
{
    /// <summary>How many seconds the window waits for its stage. After that, it opens without one.</summary>
    private const float StageTimeout = 5;

    /// <summary>Things of these tabs are shown from the front only. The player can't turn them or come nearer.</summary>
    private const int FirstStillTab = 2, LastStillTab = 5;

    private UI_Stage_3DItem? _itemStage;
    private Routine? _stageLoad;
    private bool _stageIsInitialized;

    private void LoadStage()
    {
        CoreMessageManager.AddListener<UI3DItemStageLoadedMessage>(OnStageLoaded);
        CoreMessageManager.AddListener<UI3DItemStageInitializedMessage>(OnStageInitialized);
        _stageLoad = RoomManager.instance.OrNull()?.AddLevel(LevelDefDefines.UI_3DITEMSTAGE);
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        double begin = Clock.RealTime;
        while (!_stageIsInitialized && Clock.RealTime - begin < StageTimeout)
            yield return null;
        PlayOpenAnimation();
    }

    private void OnStageLoaded(UI3DItemStageLoadedMessage message)
    {
        if (_itemStage.Exists())
            return;
        _itemStage = message.stage;
        _itemStage.Setup(null);
    }

    private void OnStageInitialized(UI3DItemStageInitializedMessage message)
    {
        _stageIsInitialized = true;
        _stagePositioner.Setup(canvas.OrNull()?.Outermost.Camera, message.stage);
        ShowCreature();
    }

    /// <summary>Brings the creature onto the stage, unless it is there already.</summary>
    private void ShowCreature() => _itemStage.OrNull()?.SpawnAvatar(CurrentActorInfoDraft).FireAndForget();

    /// <summary>Removes the stage. If it is still loading, it is removed as soon as it has loaded.</summary>
    private void RemoveStage()
    {
        CoreMessageManager.RemoveListener<UI3DItemStageLoadedMessage>(OnStageLoaded);
        CoreMessageManager.RemoveListener<UI3DItemStageInitializedMessage>(OnStageInitialized);
        if (_itemStage.Exists())
            _itemStage.RemoveScene(LevelDefDefines.UI_3DITEMSTAGE);
        else
        {
            UI_Stage.RemoveOnceLoaded(LevelDefDefines.UI_3DITEMSTAGE, _stageLoad,
                static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpenOrOpening: true });
        }
        (_itemStage, _stageLoad, _stageIsInitialized) = (null, null, false);
    }

    private void ShowCategoryOnStage(int index)
    {
        bool isFree = index is < FirstStillTab or > LastStillTab;
        _stagePositioner.SetSpinEnabled(isFree);
        _stagePositioner.SetZoomEnabled(isFree);
        OnItemSelected(null);
    }

    private void OnItemSelected(Item? item) => _itemStage.OrNull()?.SetItem(item).FireAndForget();

    private void OnClothingEquip(ActorInfoClothingItem worn, bool isEquipped)
    {
        if (CurrentActorInfoDraft is { } draft)
            _itemStage.OrNull()?.SetClothing(draft);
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
