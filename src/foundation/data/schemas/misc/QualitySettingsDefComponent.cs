/// <summary>Graphics settings for one level of quality.</summary>
[ChartComponent("QualitySettings")]
public class QualitySettingsDefComponent : DefComponent
{
    /// <summary>
    /// The initial values here and below stay in force until something writes the field; fields
    /// without one start at 0 or false.
    /// </summary>
    [ChartInt] public int resolutionDivider = 2;
    [ChartInt] public int pixelLightCount;
    /// <summary>
    /// In Unity's setting of this name, each step halves the size of textures: 0 is full, 1 is
    /// half, 2 is a quarter.
    /// </summary>
    [ChartInt] public int masterTextureLimit = 1;
    [ChartInt] public int anisotropicFiltering;
    [ChartInt] public int antiAliasing = 1;
    [ChartBool] public bool softParticles;
    [ChartBool] public bool realtimeReflectionProbes;
    [ChartBool] public bool billboardsFaceCameraPosition;
    [ChartFloat] public float resolutionScalingFixedDPIFactor = 1;
    [ChartBool] public bool streamingMipmapsActive;
    [ChartInt] public int shadowmaskMode = 1;
    [ChartInt] public int shadows;
    [ChartInt] public int shadowResolution;
    [ChartInt] public int shadowProjection = 1;
    [ChartFloat] public float shadowDistance = 25;
    [ChartFloat] public float shadowNearPlaneOffset = 3;
    [ChartInt] public int shadowCascades;
    [ChartInt] public int skinWeights = 2;
    /// <summary>
    /// On desktop platforms, Unity ignores targetFrameRate unless its vSyncCount is 0, so consider
    /// the two values together.
    /// </summary>
    [ChartInt] public int vSyncCount = 1;
    [ChartFloat] public float lodBias = 0.4f;
    [ChartInt] public int maximumLODLevel;
    [ChartInt] public int particleRaycastBudget = 16;
    [ChartInt] public int asyncUploadTimeSlice = 2;
    [ChartInt] public int asyncUploadBufferSize = 4;
    [ChartBool] public bool asyncUploadPersistentBuffer = true;
    /// <summary>
    /// For Unity, -1 means the platform's default frame rate.
    /// </summary>
    [ChartInt] public int targetFrameRate = -1;
    [ChartInt] public int qualityLevel;
}
