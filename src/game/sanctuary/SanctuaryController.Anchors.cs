// The objects of the scene that hold the parts of the home. They are found by their names. What is missing is created.
public partial class SanctuaryController
{
    private const float InteriorDepth = -1000;

    private readonly Dictionary<string, SceneObject> _anchors = [];

    /// <summary>The parent of the whole home.</summary>
    public SceneObject mySanctuaryObject => Anchor("MySanctuary");
    public SceneObject mySanctuaryExterior => Anchor("MySanctuaryExterior", mySanctuaryObject);

    /// <summary>The parent of all rooms. They lie far below the garden, where nobody sees them from outside.</summary>
    public SceneObject mySanctuaryInterior =>
        Anchor("MySanctuaryInterior", mySanctuaryObject, static made => made.LocalPosition = new Vector3(0, InteriorDepth, 0));
    public SceneObject mySanctuaryHouse => Anchor("MySanctuaryHouse", mySanctuaryExterior);
    public SceneObject mySanctuaryIsland => Anchor("MySanctuaryIsland", mySanctuaryExterior);
    public SceneObject mySanctuaryGround => Anchor("MySanctuaryGround", mySanctuaryObject);
    public SceneObject myGreenhouseGround => Anchor("MyGreenhouseGround", mySanctuaryObject);
    public SceneObject skyboxExteriorObject => Anchor("SkyboxExterior", mySanctuaryExterior);
    public SceneObject skyboxInteriorObject => Anchor("SkyboxInterior", mySanctuaryInterior);

    /// <summary>Where players arrive outside.</summary>
    public SceneObject safeSpawnExterior => Anchor("SafeSpawnExterior", mySanctuaryExterior, static made =>
    {
        made.Position = new Vector3(0.5f, 2.6f, -54.8f);
        made.SceneObject.Add<SphereCollider>(ball => (ball.Center, ball.Radius) = (new Vector3(0, -5, 0), 5));
    });

    /// <summary>In front of the house's door.</summary>
    public SceneObject safeSpawnHouseEntrance => Anchor("SafeSpawnHouseEntrance", mySanctuaryExterior,
        static made => (made.LocalPosition, made.LocalAngles) = (new Vector3(0, 0.5f, -2.85f), new Vector3(0, 180, 0)));

    /// <summary>Behind the house's door. Null until there are rooms.</summary>
    public SceneObject? safeSpawnInterior => sanctuaryInterior.OrNull()?.entryRoom.OrNull()?.GetSpawnToEntry.OrNull()?.SceneObject;

    /// <summary>The parent of the house door's trigger.</summary>
    public SceneObject portalToInteriorObject => Anchor("PortalToInterior");
    public SanctuaryPortal? portalToInterior => portalToInteriorObject.GetInChildren<SanctuaryPortal>(inactive: true);

    /// <summary>The parent of the usual coverings.</summary>
    public SceneObject materialParent => Anchor("SanctuaryMaterailParent");

    // These grounds are null until the garden has been built.
    public SceneObject? exteriorDecorationGround => Find(DecorationGround);
    public SceneObject? exteriorBuildGround => Find(BuildGround);
    public SceneObject? exteriorHouseGround => Find(HouseGround);
    public SceneObject? exteriorGreenhouseDecorationGround => Find(GreenhouseDecorationGround);
    public SceneObject? exteriorGreenhouseBuildGround => Find(GreenhouseBuildGround);
    public SceneObject? exteriorGreenhouseGround => Find(GreenhouseGround);

    /// <summary>The places outside to which objects and players can be moved. Null if the scene has none.</summary>
    public SanctuarySafeSpawnObject? exteriorSafeSpawnObject => Objects.First<SanctuarySafeSpawnObject>(inactive: true);
    public SanctuaryInterior? sanctuaryInterior { get; private set; }

    private SceneObject Anchor(string name, SceneObject? parent = null, Action<Transform>? setUp = null)
    {
        if (Find(name).OrNull() is { } known)
            return known;
        var made = new SceneObject(name, parent);
        setUp?.Invoke(made.Transform);
        return _anchors[name] = made;
    }

    private SceneObject? Find(string name)
    {
        if (_anchors.GetValueOrDefault(name).OrNull() is { } known)
            return known;
        if (Objects.Find(name, inactive: true).OrNull() is not { } found)
            return null;
        return _anchors[name] = found;
    }

    /// <summary>Destroys an anchor with everything below it. The next use creates a new one.</summary>
    private void Clear(string name) => Find(name).OrNull()?.DestroyNow();
}
