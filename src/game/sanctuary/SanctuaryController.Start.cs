/*
 * Turns a loaded layout into a finished home and tells the rest of the game when it can be used.
 * InitializeSanctuary stores the layout and starts the routine Initialize, which builds the rooms,
 * waits for the models of house and land, loads the usual coverings and then adds colliders,
 * arrival places and cursors. WaitUntilInitialized runs beside it and shares two fields with it:
 * hasInitialized ends the wait, and _waitsFor names the step that was reached when time runs out.
 */
using System.Globalization;

// Builds the home as soon as its house is known.
public partial class SanctuaryController
{
    /// <summary>Seconds after which a missing part of the home means that it will never come.</summary>
    private const float LongestWait = 40;

    /// <summary>What the home is waiting for, for the log.</summary>
    private string _waitsFor = "the house from the server";
    /// <summary>
    /// Kept once the getter has found a name. Null or empty counts as not found, so the next read
    /// tries again.
    /// </summary>
    private string? _sanctuaryName;
    /// <summary>
    /// -1 means not read yet. The first use of placementLimit replaces it with the number from the
    /// chart.
    /// </summary>
    private int _placementLimit = -1;

    /// <summary>The name of the home that the HUD shows. Null until the owner's name is known.</summary>
    public string? sanctuaryName
    {
        get
        {
            if (!string.IsNullOrEmpty(_sanctuaryName))
                return _sanctuaryName;
            if (SanctuaryManager.mySanctuary)
                return _sanctuaryName = LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_MINE);
            // A null result isn't stored, so the HUD can ask again until the owner's data is
            // there. Markup.Literal keeps signs in a player's name from being read as markup.
            return SanctuaryXtHandler.sanctuaryJoinOwnerUUID is { } owner && UserManager.GetUserInfoImmediate(owner) is { } user
                ? _sanctuaryName = LocalizationChartData.Format(LocalizationDefDefines.SANCTUARY_OF, Markup.Literal(user.Name)) : null;
        }
    }

    /// <summary>The number of objects at which owners are warned.</summary>
    public int placementLimit => _placementLimit != -1 ? _placementLimit
        : _placementLimit = GlobalChartData.GetIntWithDefID(GlobalDefDefines.INVENTORYMAX_SANCTUARYITEMSPLACED, 250);

    /// <summary>Begins to build the home. Called once, when the house's data has been loaded.</summary>
    public void InitializeSanctuary(SanctuaryLayoutData inLayoutData, int inCurrentExpansionIdx, int inPurchasedRoomIdx,
        List<int> inCurrentEnlargedAreas, List<int> inPurchasedEnlargedAreas,
        List<SanctuaryHouseDefComponent.VazozorBuildLocation> inVazozorBuildLocations)
    {
        // The editor gets the same layout object, not a second one.
        _layoutData = Editor.Layout = inLayoutData;
        expansionIdx = inCurrentExpansionIdx;
        purchasedRoomIdx = inPurchasedRoomIdx;
        // The lists are copied, so later changes to the caller's lists don't reach the home.
        // EnterAgainIfRebuilt compares enlargedAreas in order.
        enlargedAreas = [.. inCurrentEnlargedAreas];
        purchasedEnlargedAreas = [.. inPurchasedEnlargedAreas];
        vazozorBuildLocations = [.. inVazozorBuildLocations];
        ClearModifications();
        StartRoutine(Initialize());
    }

    private IEnumerator Initialize()
    {
        _shopVazozor.OrNull()?.SetActive(SanctuaryManager.mySanctuary);
        _workerVazozor.OrNull()?.SetActive(SanctuaryManager.mySanctuary);
        StartRoutine(SetStepHeight());
        BuildInteriorLayout();
        CoreSharedUtils.DestroyChildren(mySanctuaryIsland.Transform);

        // Set before each wait, so that a timeout is logged with the step that is stuck.
        _waitsFor = "the model of the house";
        while (!activeSanctuaryObjectBaseHouse.Exists())
            yield return null;
        _waitsFor = "the model of the land";
        while (!activeSanctuaryObjectBaseIsland.Exists())
            yield return null;

        _waitsFor = "the coverings of the rooms";
        var layout = _layoutData!;
        // All four loads start before the first is awaited, so they overlap. Each callback writes
        // its material into the layout.
        Routine[] loads =
        [
            StartRoutine(AssignDefaultMatToLayoutData(layout.defaultCeiling, material => layout.defaultCeilingMat = material)),
            StartRoutine(AssignDefaultMatToLayoutData(layout.defaultFlooring, material => layout.defaultFlooringMat = material)),
            StartRoutine(AssignDefaultMatToLayoutData(layout.defaultTrim, material => layout.defaultTrimMat = material)),
            StartRoutine(AssignDefaultMatToLayoutData(layout.defaultWallpaper, material => layout.defaultWallpaperMat = material)),
        ];
        foreach (var load in loads)
            yield return load;
        // Has to follow the loads, because the layout has its materials only now.
        foreach (var room in sanctuaryInterior!.indoorRooms)
            SetDefaultMaterials(room);
        yield return null;
        defaultMaterialsInitialized = true;

        BuildColliders(activeSanctuaryObjectBaseHouse.SceneObject, activeSanctuaryObjectBaseIsland.SceneObject);
        // Inactive surfaces count too, and one that is already listed isn't added again.
        foreach (var surface in Objects.All<SanctuarySurface>(inactive: true))
            data.sanctuarySurfaces.AddIfAbsent(surface);
        SetupWorldMapLocations();
        TamselCamera.ForceSnapRecenter();
        CoreMessageManager.SendMessage(new SanctuaryStateChangeMessage(currentState));
        AddCursors();
        FakeSanctuaryLights.instance.Initialize();
        // Set after colliders, coverings and arrival places are done, because it ends
        // WaitUntilInitialized and lets EnterAgainIfRebuilt act.
        hasInitialized = true;
        StartRoutine(KeepPlayerSafe());
        PlayerSteering.WaitsForGround = false;
    }

    private void BuildColliders(SceneObject house, SceneObject island)
    {
        CreateMeshCollidersForIsland(island);
        CreateMeshCollidersForHouse(house);
        // Without its renderer, this mesh serves for collisions and isn't drawn.
        DestroyMeshRenderer(CreateMeshColliderPlayer(island).SceneObject);
        house.SetLayerBelow(playerAndCameraCollisionLayer);
    }

    /// <summary>
    /// Waits until the home is complete. If something never comes, the log tells what, and the player is taken to the city: otherwise the
    /// loading screen would stay for ever.
    /// </summary>
    public IEnumerator WaitUntilInitialized()
    {
        // Counted from this call, not from InitializeSanctuary: a wait that begins at 100 seconds
        // gives up at 140.
        double end = Clock.Time + LongestWait;
        while (!hasInitialized && Clock.Time < end)
            yield return null;
        // The loop ends for either reason, so a home that was completed in the last frame still
        // counts as a success.
        if (hasInitialized)
            yield break;
        hasFailed = true;
        // If InitializeSanctuary was never called, _waitsFor still has its first text, and the log
        // names the house from the server.
        SanctuaryManager.instance!.LogError($"The home can't be shown: {_waitsFor} did not come within {LongestWait} seconds.");
        UI_Window_OkPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_UNREACHABLETITLE),
            LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_UNREACHABLE));
        RoomManager.instance!.LoadLevel(LevelDefDefines.CITYULMORA);
    }

    /// <summary>Lets friends appear at the doors, stairs and safe places of the home.</summary>
    public void SetupWorldMapLocations()
    {
        // Collected first, so that a place reached in two ways is handled once. The entry room's
        // spawn, for example, can come from its room and again from safeSpawnInterior.
        var places = new List<Transform>();
        foreach (var room in sanctuaryInterior!.indoorRooms)
        {
            AddSpawns(places, room.GetSpawnToDownstairs);
            AddSpawns(places, room.GetSpawnToEntry);
            AddSpawns(places, room.GetSpawnToRoomB);
            AddSpawns(places, room.GetSpawnToRoomF);
            AddSpawns(places, room.GetSpawnToRoomL);
            AddSpawns(places, room.GetSpawnToRoomR);
            AddSpawns(places, room.GetSpawnToUpstairs);
            AddSpawns(places, room.GetSafeSpawns());
        }
        AddSpawns(places, safeSpawnExterior.Transform);
        AddSpawns(places, safeSpawnHouseEntrance.Transform);
        AddSpawns(places, safeSpawnInterior.OrNull()?.Transform);
        foreach (var place in places)
        {
            var at = place.Position;
            var location = place.SceneObject.GetOrAdd<WorldMapLocation>();
            // The id is the world position with one decimal, such as "(0.5, 2.6, -54.8)" for
            // safeSpawnExterior. The invariant culture gives the same text on computers that write
            // decimal commas. Places must stand where they belong before this runs, since moving
            // one changes its id.
            location.uniqueMapId = string.Create(CultureInfo.InvariantCulture, $"({at.X:F1}, {at.Y:F1}, {at.Z:F1})");
            location.worldBlipType = EBlipType.None;
        }
    }

    public static void AddSpawns(List<Transform> inList, Transform? inSpawn)
    {
        // Rooms may lack some doors or stairs, so a missing spawn is skipped.
        if (inSpawn.Exists())
            inList.AddIfAbsent(inSpawn);
    }

    public static void AddSpawns(List<Transform> inList, List<Transform> inSpawns)
    {
        // Each entry goes through the other overload, so missing and repeated ones are left out
        // here as well.
        foreach (var spawn in inSpawns)
            AddSpawns(inList, spawn);
    }
}
