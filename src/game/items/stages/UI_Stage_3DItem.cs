/// <summary>A stage that shows one item. If the item has no model, its icon is shown.</summary>
public partial class UI_Stage_3DItem : UI_Stage
{
    private const float IconSeconds = 0.25f;

    /// <summary>A position outside the picture, for models whose size is not set yet.</summary>
    private static readonly Vector3 _outsidePicture = new(9999);

    [Authored] private StageCameraSetting _cameraSetting_Default = new();
    [Authored] private Transform _spinTarget;
    [Authored] private Transform _itemParent;

    /// <summary>The length of an icon's longer side.</summary>
    [Authored] private float _targetSpriteSize = 2;
    [Authored] private SpriteVisual _iconSprite;
    [Authored] private float _targetObjectDiameterMin = 2;
    [Authored] private float _targetObjectDiameterMax = 2;
    [Authored] private bool _anchorObjectToFloor;

    private SceneObject? _spawnedItem;
    private ColorableItemComponent? _colorableItemComponent;
    private int _request;

    /// <summary>The stage that was opened first.</summary>
    public static UI_Stage_3DItem? instance { get; private set; }

    /// <summary>Whether windows on top of this one may use the stage, too. They find it in <see cref="instance"/>.</summary>
    protected virtual bool IsShared => true;

    public Item? Item { get; private set; }
    public override Transform SpinTarget => _spinTarget;
    public override StageCameraSetting ActiveCameraSetting => _cameraSetting_Default;

    protected override void OnStart()
    {
        base.OnStart();
        if (IsShared && !instance.Exists())
            instance = this;
        SendLoadedMessage();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        CenterAvatar();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    protected virtual void SendLoadedMessage() => CoreMessageManager.SendMessage(new UI3DItemStageLoadedMessage(this));
    protected virtual void SendInitializedMessage() => CoreMessageManager.SendMessage(new UI3DItemStageInitializedMessage(this));

    public override void RemoveScene(string inLevelDefId)
    {
        _cameraSetting_Default.VirtualCamera.OrNull()?.SceneObject.SetActive(false);
        base.RemoveScene(inLevelDefId);
    }

    /// <summary>Shows the first item, or nothing, then sends that the stage is ready.</summary>
    public void Setup(Item? inItem) => ShowFirst(inItem).FireAndForget();

    private async Task ShowFirst(Item? inItem)
    {
        await SetItem(inItem);
        if (this.Exists())
            SendInitializedMessage();
    }

    public Task SetItemWithDef(BaseDef? inDef) =>
        SetItem(inDef is null ? null : new Item(inDef.GetComponent<ItemDefComponent>()?.itemType ?? ItemType.Unknown, inDef));

    /// <summary>Replaces the item. Ends when the new one is visible, or when another one has been set meanwhile.</summary>
    public async Task SetItem(Item? inItem)
    {
        Item = inItem;
        _request++;
        _spawnedItem.OrNull()?.Destroy();
        _spawnedItem = null;
        _iconSprite.SceneObject.SetActive(false);
        if (inItem is null)
            ArrangeAvatar();
        else
            await SpawnItem(inItem);
    }

    /// <summary>Shows an item. While the player's creature is on the stage, it wears clothing. For other items, the creature is hidden.</summary>
    private async Task SpawnItem(Item item)
    {
        int request = _request;
        // Uses a copy, so that colours which the player only tries out don't change the real item.
        _colorableItemComponent = new Item(item.ToJson()).GetComponent<ColorableItemComponent>()
            ?? (item is { ItemType: ItemType.Clothing or ItemType.Furniture, Def: { } def } ? ColorableItemComponent.CreateFromDef(def) : null);
        if (item.ItemType == ItemType.Clothing && AddPreviewClothingItem())
            return;
        if (item.GetDefComponent<GetModelDefComponent>() is { } model)
            await SpawnModel(item, model, request);
        else if (item.GetDefComponent<Icon2DDefComponent>() is { } icon)
            await SpawnIcon(icon, request);
        if (request == _request && this.Exists())
            ArrangeAvatar();
    }

    private async Task SpawnModel(Item item, GetModelDefComponent model, int request)
    {
        var load = model.GetModel(SceneObject, _itemParent.SceneObject, loaded =>
        {
            if (request != _request || !this.Exists())
                loaded.OrNull()?.Destroy();
            else if (loaded.Exists())
                FitToStage(loaded, item);
            else
                Dbg.Report($"Failed to instantiate: {model.defName}");
        }, item: item);
        await Pause.Until(() => !load.Running);
    }

    /// <summary>Scales the model to the size that the stage wants, and centres it or puts it on the floor.</summary>
    private void FitToStage(SceneObject model, Item item)
    {
        _spawnedItem = model;
        var visuals = model.GetAllInChildren<Visual>(inactive: true);
        (_itemParent.LocalPosition, _itemParent.LocalScale) = (_outsidePicture, Vector3.One);
        (model.Transform.LocalPosition, model.Transform.LocalScale) = (Vector3.Zero, Vector3.One);
        model.Transform.LocalAngles = item.GetDefComponent<Icon3DDefComponent>()?.rotation ?? Vector3.Zero;
        var bounds = Bounds.Empty;
        foreach (var visual in visuals)
        {
            if (visual is not ParticleEffect)
                bounds.Add(visual.Bounds);
            _colorableItemComponent?.ApplyColorsToRenderer(visual);
        }
        // Some things consist of particles only, such as bubbles.
        if (bounds.IsEmpty && visuals is [var particles, ..])
            bounds = particles.Bounds;
        if (bounds.IsEmpty)
            return;
        var middle = _anchorObjectToFloor ? bounds.Center with { Y = bounds.Min.Y } : bounds.Center;
        model.Transform.Position += model.Transform.Position - middle;
        float size = MathF.Max(bounds.Size.X, MathF.Max(bounds.Size.Y, bounds.Size.Z));
        float wanted = Math.Clamp(size, _targetObjectDiameterMin, _targetObjectDiameterMax);
        _itemParent.LocalScale = new Vector3(wanted / size);
        _itemParent.LocalPosition = new Vector3(0, _anchorObjectToFloor ? 0 : wanted / 2, 0);
    }

    private async Task SpawnIcon(Icon2DDefComponent icon, int request)
    {
        var load = icon.Get2DIconSprite(SceneObject, sprite =>
        {
            if (request != _request || !this.Exists() || !sprite.Exists())
                return;
            float size = MathF.Max(sprite.Size.X, sprite.Size.Y) / sprite.PixelsPerUnit;
            _iconSprite.Sprite = sprite;
            _iconSprite.SceneObject.SetActive(true);
            Tweens.Kill(_iconSprite.Transform);
            _iconSprite.Transform.LocalScale = Vector3.Zero;
            _iconSprite.Transform.TweenScale(_targetSpriteSize / size, IconSeconds).Eased(Ease.OutBack);
        });
        await Pause.Until(() => !load.Running);
    }

    /// <summary>Shows colours that the player may choose. The item itself keeps its own.</summary>
    public void SetColors(List<HSVColor> colors)
    {
        if (_colorableItemComponent is null)
            return;
        for (int i = 0; i < colors.Count; i++)
            _colorableItemComponent.SetColor(colors[i], i);
        ShowColorsOnAvatar();
        if (!_spawnedItem.Exists())
            return;
        foreach (var visual in _spawnedItem.GetAllInChildren<Visual>(inactive: true))
            _colorableItemComponent.ApplyColorsToRenderer(visual);
    }
}

/// <summary>Sent when a stage has loaded. The code that has opened it can set it up now.</summary>
public class UI3DItemStageLoadedMessage(UI_Stage_3DItem stage) : Message
{
    public readonly UI_Stage_3DItem stage = stage;
}

/// <summary>Sent when the stage shows its first item.</summary>
public class UI3DItemStageInitializedMessage(UI_Stage_3DItem stage) : Message
{
    public readonly UI_Stage_3DItem stage = stage;
}
