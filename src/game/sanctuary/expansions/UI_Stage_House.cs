/// <summary>Shows one of the player's houses at a reduced size.</summary>
public class UI_Stage_House : UI_Stage
{
    /// <summary>A position outside the picture, for houses that are not complete.</summary>
    private static readonly Vector3 _outsidePicture = new(9999);

    [Authored] private StageCameraSetting _cameraSetting_Default = new();
    [Authored] private Transform _spinTarget;
    [Authored] private Transform _itemParent;
    [Authored] private float _houseScale = 0.3f;

    private readonly List<SceneObject> _spawnedItemObjects = [];

    /// <summary>The stage that was opened first.</summary>
    public static UI_Stage_House? instance { get; private set; }

    /// <summary>Raised when another house is complete.</summary>
    public event Action<SanctuaryLookItemComponent?>? OnCurrentHouseChanged;

    /// <summary>The main look of the home to which the house belongs.</summary>
    public Item? Item { get; private set; }
    public SanctuaryLookItemComponent? SanctuaryLook { get; private set; }
    public HouseItemComponent? HouseItemComponent => SanctuaryLook?.GetHouseItem();
    public override Transform SpinTarget => _spinTarget;
    public override StageCameraSetting ActiveCameraSetting => _cameraSetting_Default;

    protected override void OnStart()
    {
        base.OnStart();
        if (!instance.Exists())
            instance = this;
        CoreMessageManager.SendMessage(new UIHouseStageLoadedMessage(this));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    public override void RemoveScene(string inLevelDefId)
    {
        _cameraSetting_Default.VirtualCamera.OrNull()?.SceneObject.SetActive(false);
        base.RemoveScene(inLevelDefId);
    }

    /// <param name="inItem">Null for the home in which the player lives.</param>
    public void Setup(Item? inItem) => Begin(SetItem(inItem ?? UserManager.Me?.ActiveSanctuaryLookItem?.item)).FireAndForget();

    [NotYetUsed("For houses that the player doesn't own yet.")]
    public void SetupWithDef(BaseDef inDef) => Begin(SetItemWithDef(inDef)).FireAndForget();

    private async Task Begin(Task change)
    {
        await change;
        if (this.Exists())
            CoreMessageManager.SendMessage(new UIHouseStageInitializedMessage(this));
    }

    /// <summary>Shows a house that the player doesn't have.</summary>
    public Task SetItemWithDef(BaseDef inDef)
    {
        var house = new Item(ItemType.House, inDef);
        house.AddComponent<HouseItemComponent>(false);
        return SetItem(house);
    }

    public async Task SetItem(Item? inItem)
    {
        foreach (var piece in _spawnedItemObjects)
            piece.OrNull()?.Destroy();
        _spawnedItemObjects.Clear();
        Item = inItem;
        if (inItem is not null)
            await SpawnItem();
    }

    /// <summary>Builds the house outside the picture, and shows it when it is complete.</summary>
    public async Task SpawnItem()
    {
        _itemParent.SceneObject.SetActive(false);
        SanctuaryLook = Item?.GetComponent<SanctuaryLookItemComponent>();
        var house = SanctuaryLook is null ? Item : HouseItemComponent?.item;
        if (house?.GetDefComponent<SanctuaryHouseGetModelDefComponent>() is { } model)
        {
            var place = _cameraSetting_Default.VirtualCamera.ScreenPosition;
            UI_LoadingBlocker.instance.OrNull()?.Show(place with { Y = 1 - place.Y });
            try
            {
                await Build(model, house);
            }
            finally
            {
                UI_LoadingBlocker.instance.OrNull()?.Hide();
            }
        }
        if (this.Exists())
            OnCurrentHouseChanged?.Invoke(SanctuaryLook);
    }

    private async Task Build(SanctuaryHouseGetModelDefComponent model, Item house)
    {
        _itemParent.SceneObject.SetActive(true);
        _itemParent.LocalPosition = _outsidePicture;
        _itemParent.LocalScale = new Vector3(_houseScale);
        var building = model.GetModel(SceneObject, _itemParent, pieces =>
        {
            _spawnedItemObjects.AddRange(pieces ?? []);
            _itemParent.LocalPosition = Vector3.Zero;
        }, house, null, inSanctuary: false, modIndex: -1);
        await Pause.Until(() => !this.Exists() || !building.Running);
    }
}

/// <summary>Sent when the stage for houses has loaded. The window can set it up now.</summary>
public class UIHouseStageLoadedMessage(UI_Stage_House stage) : Message
{
    public readonly UI_Stage_House stage = stage;
}

/// <summary>Sent when the stage shows the first house.</summary>
public class UIHouseStageInitializedMessage(UI_Stage_House stage) : Message
{
    public readonly UI_Stage_House stage = stage;
}
