/// <summary>A greenhouse: its models, and what their objects are called.</summary>
[ChartComponent("Sanctuary Greenhouse")]
public class SanctuaryGreenhouseDefComponent : DefComponent
{
    [ChartBundle] public ChartBundle exteriorBundle = new();
    [ChartBundle] public ChartBundle interiorBundle = new();
    [ChartBundle] public ChartBundle doorBundle = new();
    [ChartDef("Interactable")] public string interactablePlanterBoxDefId = "";
    [ChartDef("Interactable")] public string interactableCameraDefId = "";
    [ChartString] public string namingPlanterBox = "planterbox";
    [ChartString] public string namingCommunityBox = "communitybox";
    [ChartString] public string namingPlot = "plot";
    [ChartString] public string namingCameraMount = "cameramount";
    [ChartString] public string namingCameraTarget = "cameratarget";
    [ChartString] public string namingInteriorSpawn = "spawn";
    [ChartString] public string namingExteriorSpawn = "spawn";
    [ChartString] public string namingInteriorExitVolume = "volume";
    [ChartString] public string namingExteriorEnterVolume = "volume";
    [ChartString] public string namingCameraInteract = "camerainteract";
    [ChartString] public string bridgeNode = "GH_Bridge";
    [ChartString] public string blockerNode = "GH_Blocker";
    [ChartString] public string placementNode = "GH_Placement";
    [ChartVector3] public Vector3 entryPosition;
    [ChartVector3] public Vector3 entryRotation;

    // How often players can improve the beds.
    [ChartInt] public int planterPlotLevels = 4;
    [ChartInt] public int communityPlotLevels;
}

/// <summary>The model of the seed itself.</summary>
[ChartComponent("Seed Bundle")]
public class SeedBundleComponent : BundleIDDefComponent;

/// <summary>The model of the young plant.</summary>
[ChartComponent("Seed Sapling Bundle")]
public class SeedSaplingBundleComponent : BundleIDDefComponent;

/// <summary>The model of the plant when it can be harvested.</summary>
[ChartComponent("Seed Matured Bundle")]
public class SeedMaturedBundleComponent : BundleIDDefComponent;
