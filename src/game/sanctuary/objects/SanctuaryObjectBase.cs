/// <summary>An object of a home: the house, the land, furniture, or a covering such as a wallpaper. The server keeps its place.</summary>
public partial class SanctuaryObjectBase : WorldObject<SanctuaryObjectBaseInfo>
{
    private SanctuaryItemDefComponent? _data;
    private SceneObject? _model;
    private List<SceneObject> _models = [];
    private string _inventoryId = "", _defName = "";
    private ItemType? _itemType;
    private SanctuaryItemCategory? _itemCategory;
    private int? _sanctuaryMaterialRoomIndex;
    private bool _beingDestroyed;
    private Vector3 _localSurfacePosition;

    /// <summary>The object on which this one stands.</summary>
    [Runtime] public SanctuaryObjectBase? sanctuaryObjectParent;

    /// <summary>The surface on which the object stands or hangs.</summary>
    [Runtime] public SanctuarySurface? onSurface;

    /// <summary>The box by which the pointer finds the object.</summary>
    [Runtime] public BoxCollider? touchCollider;

    /// <summary>The shape that creatures and other objects touch.</summary>
    [Runtime] public MeshCollider? meshCollider;
    [Runtime] public Item? item;

    /// <summary>The house. Null for other objects.</summary>
    public SanctuaryHouseDefComponent? houseDefComponent { get; private set; }

    /// <summary>A covering that rooms have at first. It is never saved.</summary>
    public bool isDefault { get; private set; }

    /// <summary>How the object can be placed. The house and the land can't.</summary>
    public SanctuaryItemDefComponent data =>
        _data ??= new SanctuaryItemDefComponent { isStatic = true, objectType = ESanctuaryItemType.HOUSE };

    public string inventoryId
    {
        get
        {
            if (Id.Length > 0 && Id != _inventoryId)
                inventoryId = Id;
            return _inventoryId;
        }
        set
        {
            _inventoryId = value;
            Rename();
        }
    }

    public SceneObject? model
    {
        get => _model.OrNull();
        set
        {
            _model = value;
            Rename();
        }
    }

    /// <summary>The parts of the house.</summary>
    public List<SceneObject> models
    {
        get => _models;
        set
        {
            _models = value;
            Rename();
        }
    }

    public ItemType? itemType => _itemType ??= item?.ItemType;
    public string defName => _defName.Length > 0 ? _defName : _defName = item?.Def?.defName ?? "";
    public SanctuaryItemCategory? itemCategory =>
        _itemCategory ??= (item ?? Info?.item)?.GetDefComponent<SanctuaryItemCategoryDefComponent>()?.category;
    public bool isRoomMaterial => SanctuaryController.IsRoomMaterial(itemCategory);
    public bool isWallObject => data.isWallObject;
    public bool isGroundObject => !isWallObject;
    public bool isCarpet => isGroundObject && !isRoomMaterial && !data.collideWithPlayer;

    /// <summary>Whether the owner has just placed the object. It disappears when the server's own object takes its place.</summary>
    public bool IsSpawnedFromUI { get; private set; }

    /// <summary>The room that a covering covers.</summary>
    public int sanctuaryMaterialRoomIndex
    {
        get => _sanctuaryMaterialRoomIndex ?? Info?.index ?? -1;
        set => _sanctuaryMaterialRoomIndex = value;
    }

    /// <summary>The position relative to the surface. In the garden, the position in the world.</summary>
    public Vector3 localSurfacePosition
    {
        get
        {
            if (onSurface.Exists())
                _localSurfacePosition = onSurface.GetIndex() == -1 ? Transform.Position : onSurface.Transform.ToLocal(Transform.Position);
            return _localSurfacePosition;
        }
    }

    private static SanctuaryController? Home => SanctuaryController.instance;

    private void Rename()
    {
        if (_inventoryId.Length == 0)
            return;
        string category = itemCategory is { } known ? $" - {known}" : "";
        Name = $"{itemType}{category} {defName} [{_inventoryId}]";
    }

    protected override void MStart()
    {
        base.MStart();
        this.Listen<SanctuaryStateChangeMessage>(message => UpdateMeshCollider(message.state));
        this.Listen<InventoryItemChangedEvent>(changed =>
        {
            if (changed.Item.Id == inventoryId)
                ShowColors();
        });
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (_beingDestroyed || Home.OrNull() is not { } home)
            return;
        _beingDestroyed = true;
        home.ForgetSanctuaryObject(this);
        if (ReferenceEquals(home.activeSanctuaryObjectBaseHouse, this))
            home.SetActiveHouse(null);
        if (ReferenceEquals(home.activeSanctuaryObjectBaseIsland, this))
            home.SetActiveIsland(null);
    }

    public override void OnObjectInfo(WorldObjectInfoMessage inInfoMessage)
    {
        base.OnObjectInfo(inInfoMessage);
        // After a lost connection, the server describes everything once more, as it was saved last.
        if (Info is not null && Home.OrNull()?.IsUnsaved(this) == true)
            return;
        var info = new SanctuaryObjectBaseInfo(inInfoMessage);
        if (info.type == SanctuaryType.House && Home.OrNull()?.EnterAgainIfRebuilt(Id, info) == true)
            return;
        // At once: the owner may have taken the other object away, and everything that stands on it disappears with it.
        if (sanctuaryObjectParent.OrNull() is { } former && former.inventoryId != info.parentItemId)
            SetSanctuaryObjectParent(null);
        SetNewInfo(info);
    }

    protected internal override void Vanish()
    {
        // Without its house or land, there would be no home.
        if (itemType is ItemType.House or ItemType.Land)
            return;
        Home.OrNull()?.Uncover(this);
        base.Vanish();
    }

    /// <summary>Objects move only when their owner saves the home.</summary>
    protected override void OnMoveMessage(WorldObjectMoveMessage inMessage) { }

    public void MovePosition(Vector3 inPosition) => Transform.Position = inPosition;
    public void MoveRotation(Quaternion inRotation) => Transform.Rotation = inRotation;

    public void SetSanctuarySurface(SanctuarySurface? inSurface)
    {
        if (inSurface.Exists())
            onSurface = inSurface;
    }

    /// <summary>Puts the object on another one, with which it then moves.</summary>
    public void SetSanctuaryObjectParent(SanctuaryObjectBase? inParent)
    {
        inParent = inParent.OrNull();
        if (ReferenceEquals(inParent, sanctuaryObjectParent.OrNull()))
            return;
        sanctuaryObjectParent = inParent;
        SceneObject.SetParent(inParent.OrNull()?.SceneObject);
        Info?.parentItemId = inParent.OrNull()?.inventoryId ?? "";
    }

    /// <summary>The room in which the object is. -1 for the garden.</summary>
    public int GetRoomIndex() =>
        onSurface.Exists() ? Home.OrNull()?.GetRoomIndex(onSurface).OrNull()?.roomIndex ?? -1 : sanctuaryMaterialRoomIndex;

    /// <summary>Records for the next save that this object and all objects on it have changed, or were removed.</summary>
    public void UpdateObject(bool inRemove)
    {
        if (Home.OrNull() is not { } home)
            return;
        Note(this);
        for (int i = home.sanctuaryObjectsInScene.Count - 1; i >= 0; i--)
        {
            var other = home.sanctuaryObjectsInScene[i];
            if (other.Exists() && ReferenceEquals(other.sanctuaryObjectParent, this))
                Note(other);
        }

        void Note(SanctuaryObjectBase changed)
        {
            if (inRemove)
                home.RemoveItem(changed);
            else if (changed.HasPlace)
                home.UpdateItem(changed);
        }
    }

    [NotYetUsed("Use UpdateObject.")]
    public void ExternalUpdateObject(bool inRemove) => UpdateObject(inRemove);

    public void SetIsSpawnedFromUI(bool inValue)
    {
        if (inValue == IsSpawnedFromUI)
            return;
        IsSpawnedFromUI = inValue;
        if (inValue)
            UpdateObject(false);
    }

    public void SetAsDefault() => isDefault = true;

    /// <summary>Moves the object to the place that the server tells.</summary>
    [NotYetUsed("For homes that several players furnish at the same time.")]
    public void ServerUpdate(SanctuaryObjectBaseInfo inInfo)
    {
        Vector3 place;
        if (isRoomMaterial)
            place = Home.OrNull()?.GetRoomIndex(sanctuaryMaterialRoomIndex).OrNull()?.Transform.ToWorld(inInfo.position) ?? Transform.Position;
        else if (onSurface.Exists())
            place = onSurface.GetIndex() == -1 ? inInfo.position : onSurface.Transform.ToWorld(inInfo.position);
        else
            return;
        Transform.Pose = new Pose(place, inInfo.rotation);
    }

    /// <summary>Shows the parts of the model for day or night.</summary>
    public void UpdateDayNight(SanctuaryController.ETime inTime) => ShowTime(Transform, inTime);

    /// <summary>Of the parts below an object, shows those for one time of day and hides the others.</summary>
    internal static void ShowTime(Transform? parent, SanctuaryController.ETime time)
    {
        CoreSharedUtils.SetActive(parent.FindChildByName("DayGroup"), time == SanctuaryController.ETime.Day);
        CoreSharedUtils.SetActive(parent.FindChildByName("NightGroup"), time == SanctuaryController.ETime.Night);
    }
}
