// The kinds of definitions for creatures and their clothing. Each field names a component that such a definition has.

[ChartTemplate("Item Actor Class", "Actor/Class/", "CraftableItem")]
public class ActorClassTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    /// <summary>
    /// ActorClassDefComponent derives the folders for the skeletons, data, animation clips and body
    /// parts from this ID.
    /// </summary>
    public BundleIDDefComponent? bundleIDDefComponent;
    /// <summary>
    /// Builds a whole creature from the look in actorInfoDefComponent and ignores a look that the
    /// caller passes. Without that component, the caller's callback gets null.
    /// </summary>
    public ActorClassGetModeDefComponent? actorClassGetModeDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    public ActorInfoDefComponent? actorInfoDefComponent;
    /// <summary>
    /// Clothing overrides and avatar looks refer to this kind of definition by the text
    /// "ActorClassTemplate". The compiler doesn't check that text, so a new class name must be
    /// carried over by hand.
    /// </summary>
    public ActorClassDefComponent? actorClassDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public UniqueDefComponent? uniqueDefComponent;
}

[ChartTemplate("Item Actor Body Part", "Actor/BodyPart/", "CraftableItem")]
public class ActorBodyPartTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    /// <summary>
    /// The loader takes its path from here. If the component is missing, it logs an error and goes
    /// on with a blank path.
    /// </summary>
    public BundleIDDefComponent? bundleIDDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    /// <summary>
    /// Uses the inherited loader, which tries a forced model name first, then "Model", then
    /// "Model1" below the bundle path.
    /// </summary>
    public ActorBodyPartGetModelDefComponent? actorBodyPartGetModelDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    public ActorBodyPartDefComponent? actorBodyPartDefComponent;
    /// <summary>
    /// These colours are applied only when there is no item with colours of its own, as when a bare
    /// definition is shown.
    /// </summary>
    public DefaultColorsDefComponent? defaultColorsDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
    public UniqueDefComponent? uniqueDefComponent;
}

[ChartTemplate("Item Actor Clothing", "Actor/Clothing/", "CraftableItem")]
public class ActorClothingTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public RecyclableDefComponent? recyclableDefComponent;
    public BundleIDDefComponent? bundleIDDefComponent;
    public ActorClothingGetModelDefComponent? actorClothingGetModelDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    /// <summary>
    /// Must name an attach node group before the piece can be worn: ActorInfo.AddClothingItem logs
    /// an error and refuses clothing without one.
    /// </summary>
    public ActorClothingDefComponent? actorClothingDefComponent;
    public RarityDefComponent? rarityDefComponent;
    /// <summary>
    /// Its undyed colours are set on the material first. The item's own colours, or else the
    /// default ones, are applied after them.
    /// </summary>
    public ColorableDefComponent? colorableDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
    public TradableDefComponent? tradableDefComponent;
    public PurchaseRareChanceDefComponent? purchaseRareChanceDefComponent;
    public FilterDefComponent? filterDefComponent;
    public TagDefComponent? tagDefComponent;

    /// <summary>
    /// Sets the type so that a new piece counts as clothing without the designer choosing it. An
    /// entry without an ItemDefComponent is left as it is.
    /// </summary>
    public override void OnCreated(PropertyEditor.DefEntry entry) => entry.GetComponent<ItemDefComponent>()?.itemType = ItemType.Clothing;
    /// <summary>
    /// An entry that switches to this template may still carry the item type of its former kind, so
    /// the type is set again.
    /// </summary>
    public override void OnChangeTemplate(PropertyEditor.DefEntry entry) => OnCreated(entry);
}

/// <summary>
/// Has no component that loads a model, so a decal can't be shown through GetModel as body parts
/// and clothing can.
/// </summary>
[ChartTemplate("Item Actor Decal", "Actor/Decal/", "CraftableItem")]
public class ActorDecalTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public BundleIDDefComponent? bundleIDDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
}

/// <summary>
/// Has no component of its own that marks it as an eye shape. ActorClassDefComponent.eyeShapeDefs
/// names this class as text, so the two must be renamed together.
/// </summary>
[ChartTemplate("Item Actor Eye Shape", "Actor/Eye/Shape/", "CraftableItem")]
public class ActorEyeShapeTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public BundleIDDefComponent? bundleIDDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
}

/// <summary>
/// Holds the same components as an eye shape, so only the template tells them apart.
/// ActorClassDefComponent.eyePupilDefs refers to it by name.
/// </summary>
[ChartTemplate("Item Actor Eye Pupil", "Actor/Eye/Pupil/", "CraftableItem")]
public class ActorEyePupilTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public BundleIDDefComponent? bundleIDDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
}

[ChartTemplate("Actor Attach Node", "", "")]
public class ActorAttachNodeTemplate : ChartTemplateBase
{
    /// <summary>
    /// If clothing names a node, the node must belong to the clothing's group, or
    /// ActorInfo.AddClothingItem refuses the piece.
    /// </summary>
    public ActorAttachNodeDefComponent? actorAttachNodeDefComponent;
}

[ChartTemplate("Actor Attach Node Group", "", "")]
public class ActorAttachNodeGroupTemplate : ChartTemplateBase
{
    /// <summary>
    /// Groups are compared by defID to decide which clothes get in each other's way. Two pieces
    /// with the same group ID replace one another.
    /// </summary>
    public ActorAttachNodeGroupDefComponent? actorAttachNodeGroupDefComponent;
}

[ChartTemplate("Actor Body Part Node", "", "")]
public class ActorBodyPartNodeTemplate : ChartTemplateBase
{
    /// <summary>
    /// Body parts are matched to a node by its defID, so a changed ID separates the node from parts
    /// that still use the old one.
    /// </summary>
    public ActorBodyPartNodeDefComponent? actorBodyPartNodeDefComponent;
}

[ChartTemplate("Actor Scale Group", "", "")]
public class ActorScaleGroupTemplate : ChartTemplateBase
{
    /// <summary>
    /// Classes list these definitions by ID in scaleGroupDefIDs, and LoadEntry resolves them.
    /// </summary>
    public ActorScaleGroupDefComponent? actorScaleGroupDefComponent;
}

[ChartTemplate("Actor NPC", "", "")]
public class ActorNPCTemplate : ChartTemplateBase
{
    public ActorNPCDefComponent? actorNPCDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    /// <summary>
    /// Doesn't read the actorInfoDefComponent next to it. The caller has to pass that look as info,
    /// or the callback gets null.
    /// </summary>
    public ActorInfoGetModelDefComponent? actorInfoGetModelDefComponent;
    public ActorInfoDefComponent? actorInfoDefComponent;
    public EditorScreenshotDefComponent? editorScreenshotDefComponent;

    /// <summary>Opens the character in the customization window, with changes that were not sent yet.</summary>
    [TemplateButton("Open In NPC Editor")]
    public void OpenInNPCEditor(PropertyEditor.DefEntry entry)
    {
        // A temporary definition with the entry's ID and name. Only the look is added to it, so
        // the window finds none of the entry's other components there.
        var character = new BaseDef { defID = entry.defID, defName = entry.DefName };
        // The look is cloned so that work in the window leaves the entry alone.
        // ActorInfoDefComponent.ButtonGetInfoFromNPCEditor brings a designed look back.
        if (entry.GetComponent<ActorInfoDefComponent>() is { } look)
            character.AddComponent(new ActorInfoDefComponent { serializedActorInfo = look.serializedActorInfo.Clone<ActorInfo>() });
        UI_Window_DesignerNPCSelector.Edit(character);
    }
}

[ChartTemplate("Actor Icon", "", "")]
public class ActorIconTemplate : ChartTemplateBase
{
    public Icon3DDefComponent? icon3DDefComponent;
    /// <summary>
    /// The look comes from the caller, as for an NPC, but here each definition also chooses its own
    /// combineType.
    /// </summary>
    public ActorIconGetModelDefComponent? actorIconGetModelDefComponent;
}

[ChartTemplate("Item Avatar Action", "AvatarAction/", "CraftableItem")]
public class AvatarActionTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    /// <summary>
    /// Links the localized chat command to the actorActionType, so both have to be filled in on the
    /// same definition.
    /// </summary>
    public AvatarActionDefComponent? avatarActionDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public UniqueDefComponent? uniqueDefComponent;
}

[ChartTemplate("Item Actor Look", "Actor/Look/", "CraftableItem")]
public class AvatarLookTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    /// <summary>
    /// Names only the class of creatures. The look itself isn't part of this definition.
    /// </summary>
    public AvatarLookDefComponent? avatarLookDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public NameDefComponent? nameDefComponent;
    /// <summary>
    /// Gets the look from the caller or from the item's InfoItemComponent. It creates a creature
    /// and doesn't read BundleID, so this template works without a BundleIDDefComponent.
    /// </summary>
    public ActorInfoGetModelDefComponent? actorInfoGetModelDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
}
