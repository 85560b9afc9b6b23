// Templates for definitions of levels and the objects in them. Each field is a component that such a definition can have.

[ChartTemplate("World Object", "", "WorldObject")]
public class WorldObjectTemplate : ChartTemplateBase
{
    public WorldObjectDefComponent? worldObjectDefComponent;
    /// <summary>
    /// LevelTemplate and LevelOverrideTemplate have this component too, so a change to it reaches
    /// all three kinds of definition.
    /// </summary>
    public BundleIDDefComponent? bundleIDDefComponent;
}

[ChartTemplate("Networked Objects", "", "NetworkedObjects")]
public class NetworkedObjectsTemplate : ChartTemplateBase
{
    public NetworkedObjectsDefComponent? networkedObjectsDefComponent;
}

[ChartTemplate("World Surface", "", "WorldSurface")]
public class WorldSurfaceTemplate : ChartTemplateBase
{
    public WorldSurfaceDefComponent? worldSurfaceDefComponent;
}

[ChartTemplate("Interactable", "", "Interactable")]
public class InteractableTemplate : ChartTemplateBase
{
    public InteractableDefComponent? interactableDefComponent;
}

[ChartTemplate("HarvestPoint", "", "HarvestPoint")]
public class HarvestPointTemplate : ChartTemplateBase
{
    /// <summary>
    /// Has the same name as the field in InteractableTemplate but another type, so a search by name
    /// finds both.
    /// </summary>
    public HarvestPointDefComponent? interactableDefComponent;
}

/// <summary>
/// Shares the group "CraftableItem" with LandmarkTemplate. Only the first argument and the main
/// component tell the two apart.
/// </summary>
[ChartTemplate("Location", "", "CraftableItem")]
public class LocationTemplate : ChartTemplateBase
{
    public LocationDefComponent? locationDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
}

[ChartTemplate("Landmark", "", "CraftableItem")]
public class LandmarkTemplate : ChartTemplateBase
{
    public LandmarkDefComponent? landmarkDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
}

[ChartTemplate("Level", "", "Level")]
public class LevelTemplate : ChartTemplateBase
{
    public BundleIDDefComponent? bundleIDDefComponent;
    public LevelDefComponent? levelDefComponent;

    /// <summary>The picture on the world map.</summary>
    public Icon2DDefComponent? icon2DDefComponent;
}

/// <summary>
/// The ChartDef attributes in SocialExpanseDefComponent name "LevelOverride" as well, so a new name
/// here has to be carried over to them.
/// </summary>
[ChartTemplate("Level Override", "", "LevelOverride")]
public class LevelOverrideTemplate : ChartTemplateBase
{
    public BundleIDDefComponent? bundleIDDefComponent;
    public LevelOverrideDefComponent? levelOverrideDefComponent;
}
[ChartTemplate("Social Expanse", "", "SocialExpanse")]
public class SocialExpanseTemplate : ChartTemplateBase
{
    public SocialExpanseDefComponent? socialExpanseDefComponent;
    /// <summary>
    /// The name of the area itself. The name of its quest giver is a separate text, to which
    /// SocialExpanseDefComponent refers by id.
    /// </summary>
    public LocalizedNameDefComponent? localizedNameDefComponent;
    /// <summary>
    /// Among these templates, only this one has a description besides the name.
    /// </summary>
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
}
