/// <summary>The inside of the greenhouse, with its beds and the places from which players look at them.</summary>
public class SanctuaryGreenHouseInterior : ManagedBehaviour
{
    [ChartDef("CraftableItem")] public string greenhouseDefId = "";

    /// <summary>The beds for each size of the greenhouse. Only those of the present size are there.</summary>
    public List<Transform> upgrades = [];

    /// <summary>Where players arrive.</summary>
    public Transform spawn;
    public List<Transform> exitVolumes = [];
    public List<Transform> cameraInteracts = [];

    /// <summary>
    /// Index into upgrades, from 0. It is read from the preferences at the start and then grows by
    /// one with each upgrade.
    /// </summary>
    private int _upgradeIndex;
    private SanctuaryGreenHouseCameraInteractable? _activeGreenhouseCamera;

    /// <summary>
    /// Holds the beds of all sizes, also of hidden ones. Whoever asks about the present beds must
    /// therefore check that the box is active.
    /// </summary>
    public List<SanctuaryGreenHouseBox> sanctuaryGreenHouseBoxes { get; } = [];
    public List<SanctuaryGreenHouseCameraInteractable> cameraInteractables { get; } = [];
    public int upgradeIndex => _upgradeIndex;

    private static string SizeKey => $"Greenhouse_{UserManager.Me?.UUID}_Size";

    protected override void MStart()
    {
        base.MStart();
        if (BaseDef.GetDef(greenhouseDefId)?.GetComponent<SanctuaryGreenhouseDefComponent>() is { } naming)
        {
            // The beds of every size are set up now, so that an upgrade only has to show other
            // objects.
            for (int i = 0; i < upgrades.Count; i++)
            {
                SetupBoxes(i, naming, naming.namingPlanterBox, SanctuaryGreenHouseBox.EType.Planter);
                SetupBoxes(i, naming, naming.namingCommunityBox, SanctuaryGreenHouseBox.EType.Community);
            }
            // Must follow the loop above, because it hands out the beds that the loop has
            // collected.
            SetupCameraInteracts(naming);
            GreenhouseDoors.Load(this, greenhouseDefId, Transform.FindChildrenByName("door").Where(IsDoorway), flip: true);
        }
        this.Listen<SanctuaryGreenhouseTempServer_Water>(static _ => NotificationManager.instance.OrFail().AddSystemNotification(
            new Notification(LocalizationChartData.GetString(LocalizationDefDefines.GREENHOUSE_WATERED), null) { isLogged = true }));
        this.Listen<SanctuaryGreenhouseTempServer_Upgrade>(OnUpgrade);
        // A saved size can lie outside the list: with three sizes, a saved 5 becomes 2. Without
        // any sizes the result is 0. In the homes of others the index stays 0.
        if (SanctuaryManager.mySanctuary)
            _upgradeIndex = Math.Clamp(Preferences.GetInt(SizeKey), 0, Math.Max(upgrades.Count - 1, 0));
        ShowUpgrade();
        SceneObject.SetLayerBelow(GetLayer.PlayerAndCameraCollision());
    }

    private static bool IsDoorway(Transform node)
    {
        // "Door_01" counts as a doorway, but "door_double_01" and "door_01_locked" don't.
        bool Has(string text) => CoreSharedUtils.CaseInsensitiveContains(node.Name, text);
        return Has("door_") && !Has("locked") && !Has("block") && !Has("double");
    }

    /// <summary>All objects below a node whose names contain a text, sorted by name.</summary>
    internal static IEnumerable<Transform> Below(Transform node, string name) =>
        node.FindChildrenByName(name).Where(child => !ReferenceEquals(child, node))
            .OrderBy(static child => child.Name, StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Beds are numbered from 0 again for each size and type, in the order of their names as text,
    /// so "Box10" comes before "Box2". GreenhouseSaves uses these numbers in its keys, without the
    /// size: renaming or adding nodes can assign saved plants to other beds.
    /// </summary>
    public void SetupBoxes(int inUpgradeIndex, SanctuaryGreenhouseDefComponent inDefComponent, string inName, SanctuaryGreenHouseBox.EType inType) =>
        sanctuaryGreenHouseBoxes.AddRange(Below(upgrades[inUpgradeIndex], inName).ToList().Select((node, i) =>
            SanctuaryGreenHouseBox.Create(inUpgradeIndex, node, inDefComponent.namingPlot, i, inType)).ToList());

    /// <summary>Makes the places from which players look at the beds. Each bed belongs to the nearest.</summary>
    public void SetupCameraInteracts(SanctuaryGreenhouseDefComponent inDefComponent)
    {
        // The places must be created before beds are handed out, since their setup empties their
        // lists of beds.
        cameraInteractables.Clear();
        cameraInteractables.AddRange(cameraInteracts.Select(node =>
            SanctuaryGreenHouseCameraInteractable.Create(node, inDefComponent.interactableCameraDefId)));
        foreach (var box in sanctuaryGreenHouseBoxes)
        {
            // Squared distances give the same order as real ones. If no place has the type of the
            // bed, the bed is left without one.
            cameraInteractables.Where(point => point.cameraType == box.boxType)
                .MinBy(point => Vector3.DistanceSquared(point.Transform.Position, box.Transform.Position)).OrNull()?.AddBox(box);
        }
    }

    private void OnUpgrade(SanctuaryGreenhouseTempServer_Upgrade _)
    {
        if (!CanUpgrade())
            return;
        _upgradeIndex++;
        // In the home of somebody else, the new size is shown but not saved.
        if (SanctuaryManager.mySanctuary)
        {
            Preferences.Set(SizeKey, _upgradeIndex);
            Preferences.Save();
        }
        ShowUpgrade();
    }

    private void ShowUpgrade()
    {
        for (int i = 0; i < upgrades.Count; i++)
            upgrades[i].SceneObject.SetActive(i == _upgradeIndex);
        // Must come after the switch, because a place decides at this call whether one of its beds
        // is active.
        AllowCameras(true);
    }

    /// <summary>
    /// With three sizes, 0 and 1 can grow and 2 can't. An empty list gives 0 &lt; -1, so nothing
    /// can grow.
    /// </summary>
    public bool CanUpgrade() => _upgradeIndex < upgrades.Count - 1;

    /// <summary>Whether there is something to water.</summary>
    public bool CanWater() => sanctuaryGreenHouseBoxes.Exists(static box =>
        box.SceneObject.Active && box.plots.Any(static plot => plot.HasPlanted()));

    /// <summary>The seeds of all plants, also of ripe ones.</summary>
    public IEnumerable<string> PlantedSeeds => sanctuaryGreenHouseBoxes.Where(static box => box.SceneObject.Active)
        .SelectMany(static box => box.plots).Select(static plot => plot.PlantedSeed).OfType<string>();

    /// <summary>Shows the beds of a place from above. Null returns to the player's usual view.</summary>
    public void EnableCamera(SanctuaryGreenHouseCameraInteractable? inPoint)
    {
        foreach (var other in cameraInteractables)
            other.ShowCamera(ReferenceEquals(other, inPoint));
        // A place that isn't in the list is treated like null, which leads back to the usual view.
        _activeGreenhouseCamera = inPoint.OrNull() is { } point && cameraInteractables.Contains(point) ? point : null;
        int index = PlayerCamera.GetVirtualCameraIndex(PlayerCameraMode.GreenhouseEdit);
        // Fills the slot of the greenhouse mode before the state changes below. Without an active
        // place, the slot is emptied.
        if (PlayerCamera.instance.OrNull()?.virtualCameras is { } cameras && index >= 0 && index < cameras.Count)
            cameras[index] = _activeGreenhouseCamera.OrNull()?.virtualCamera;
        SanctuaryController.instance.OrNull()?.SetState(
            _activeGreenhouseCamera.Exists() ? SanctuaryController.EState.GreenhouseEdit : SanctuaryController.EState.None);
        // While the beds are seen from above, no place can be used; afterwards they are allowed
        // again.
        AllowCameras(!_activeGreenhouseCamera.Exists());
    }

    /// <summary>
    /// True is only a request: a place still refuses if its type doesn't suit the player or none of
    /// its beds is active.
    /// </summary>
    private void AllowCameras(bool allow)
    {
        foreach (var point in cameraInteractables)
            point.SetAllowInteraction(allow);
    }

    [NotYetUsed("For a greenhouse whose door can be blocked.")]
    public void TeleportToSpawn() => GreenhouseDoors.Teleport(spawn);

    protected override void OnTriggerEnter(Collider other) => Tell(other, true);
    protected override void OnTriggerExit(Collider other) => Tell(other, false);

    /// <summary>
    /// Other colliders are ignored, so that only the player's own avatar changes insideGreenhouse
    /// in SanctuaryGreenHouse, on which WayOut depends.
    /// </summary>
    private static void Tell(Collider other, bool entered)
    {
        if (other.GetInParents<Avatar_Local>().Exists())
            CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Entered(entered));
    }
}
