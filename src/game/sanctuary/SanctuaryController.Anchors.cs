// The objects of the scene that hold the parts of the home.
public partial class SanctuaryController
{
    private const float InteriorDepth = -1000;

    private readonly SanctuaryAnchors _anchors = new();

    /// <summary>The parent of the whole home.</summary>
    public SceneObject mySanctuaryObject => _anchors.Get("MySanctuary");
    public SceneObject mySanctuaryExterior => _anchors.Get("MySanctuaryExterior", mySanctuaryObject);

    /// <summary>The parent of all rooms. They lie far below the garden, where nobody sees them from outside.</summary>
    public SceneObject mySanctuaryInterior =>
        _anchors.Get("MySanctuaryInterior", mySanctuaryObject, static made => made.LocalPosition = new Vector3(0, InteriorDepth, 0));
    public SceneObject mySanctuaryHouse => _anchors.Get("MySanctuaryHouse", mySanctuaryExterior);
    public SceneObject mySanctuaryIsland => _anchors.Get("MySanctuaryIsland", mySanctuaryExterior);
    public SceneObject mySanctuaryGround => _anchors.Get("MySanctuaryGround", mySanctuaryObject);
    public SceneObject myGreenhouseGround => _anchors.Get("MyGreenhouseGround", mySanctuaryObject);
    public SceneObject skyboxExteriorObject => _anchors.Get("SkyboxExterior", mySanctuaryExterior);
    public SceneObject skyboxInteriorObject => _anchors.Get("SkyboxInterior", mySanctuaryInterior);

    /// <summary>Where players arrive outside.</summary>
    public SceneObject safeSpawnExterior => _anchors.Get("SafeSpawnExterior", mySanctuaryExterior, static made =>
    {
        made.Position = new Vector3(0.5f, 2.6f, -54.8f);
        made.SceneObject.Add<SphereCollider>(ball => (ball.Center, ball.Radius) = (new Vector3(0, -5, 0), 5));
    });

    /// <summary>In front of the house's door.</summary>
    public SceneObject safeSpawnHouseEntrance => _anchors.Get("SafeSpawnHouseEntrance", mySanctuaryExterior,
        static made => (made.LocalPosition, made.LocalAngles) = (new Vector3(0, 0.5f, -2.85f), new Vector3(0, 180, 0)));

    /// <summary>Behind the house's door. Null until there are rooms.</summary>
    public SceneObject? safeSpawnInterior => sanctuaryInterior.OrNull()?.entryRoom.OrNull()?.GetSpawnToEntry.OrNull()?.SceneObject;

    /// <summary>The parent of the house door's trigger.</summary>
    public SceneObject portalToInteriorObject => _anchors.Get("PortalToInterior");
    public SanctuaryPortal? portalToInterior => portalToInteriorObject.GetInChildren<SanctuaryPortal>(inactive: true);

    /// <summary>The parent of the usual coverings.</summary>
    public SceneObject materialParent => _anchors.Get("SanctuaryMaterailParent");

    // These grounds are null until the garden has been built.
    public SceneObject? exteriorBuildGround => _anchors.Find(BuildGround);
    public SceneObject? exteriorGreenhouseBuildGround => _anchors.Find(GreenhouseBuildGround);

    [NotYetUsed("Nothing looks for this ground after it was made.")]
    public SceneObject? exteriorDecorationGround => _anchors.Find(DecorationGround);

    [NotYetUsed("Nothing looks for this ground after it was made.")]
    public SceneObject? exteriorHouseGround => _anchors.Find(HouseGround);

    [NotYetUsed("For furniture around the greenhouse.")]
    public SceneObject? exteriorGreenhouseDecorationGround => _anchors.Find(GreenhouseDecorationGround);

    [NotYetUsed("For furniture around the greenhouse.")]
    public SceneObject? exteriorGreenhouseGround => _anchors.Find(GreenhouseGround);

    /// <summary>The places outside to which objects and players can be moved. Null if the scene has none.</summary>
    public SanctuarySafeSpawnObject? exteriorSafeSpawnObject => Objects.First<SanctuarySafeSpawnObject>(inactive: true);
    public SanctuaryInterior? sanctuaryInterior { get; private set; }
}
