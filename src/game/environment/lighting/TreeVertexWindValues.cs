/// <summary>Sets the wind for the shaders of trees and grass. It blows along the object's forward axis.</summary>
public class TreeVertexWindValues : Behaviour
{
    public enum WindValuesMode { SetFromWindZone = 0, SetFromValues = 1 }

    private static readonly int _directionId = Names.Id("_Wind_Dir");

    public WindValuesMode mode = WindValuesMode.SetFromWindZone;
    /// <summary>
    /// This and the frequency count only in the mode SetFromValues; otherwise the wind zone gives
    /// both.
    /// </summary>
    public float windStrength = 0.7f;
    public float windFrequency = 15;
    public float treeSwaySpeed = 1;
    public float treeSwayDisplacement = 0.3f;
    public float treeSwayStutter = 1.5f;
    public float treeSwayStutterInfluence = 0.2f;
    public float leavesWiggleDisplacement = 0.07f;
    public float leavesWiggleSpeed = 0.01f;
    public float branchDisplacement = 0.3f;
    public float redVertColorInfluence = 1;
    public float blueVertColorInfluence = 1;
    [Authored] private WindZone? _windZone;

    /// <summary>
    /// The values are set once here. Whoever changes a field or turns the object later must call
    /// ApplyWindValues again.
    /// </summary>
    protected override void OnStart() => ApplyWindValues();

    /// <summary>
    /// Sets values that are global to the shaders, so with several of these components the last
    /// call wins. It also replaces a strength set by Blow, which isn't stored in the fields.
    /// </summary>
    public void ApplyWindValues()
    {
        var ahead = Transform.Forward;
        // The zone is looked up on this object and then kept. If there is none, direction and size
        // keep their former global values, while the sway and leaf values below are still set.
        if (mode == WindValuesMode.SetFromValues)
            SetWind(ahead * windStrength, windFrequency);
        else if ((_windZone.Exists() ? _windZone : _windZone = SceneObject.Get<WindZone>()) is var zone && zone.Exists())
            SetWind(ahead * zone.Strength, zone.Turbulence);

        Shader.SetGlobal("_Tree_Sway_Speed", treeSwaySpeed);
        Shader.SetGlobal("_Tree_Sway_Disp", treeSwayDisplacement);
        Shader.SetGlobal("_Tree_Sway_Stutter", treeSwayStutter);
        Shader.SetGlobal("_Tree_Sway_Stutter_Influence", treeSwayStutterInfluence);
        Shader.SetGlobal("_Leaves_Wiggle_Disp", leavesWiggleDisplacement);
        Shader.SetGlobal("_Leaves_Wiggle_Speed", leavesWiggleSpeed);
        Shader.SetGlobal("_Branches_Disp", branchDisplacement);
        Shader.SetGlobal("_R_Influence", redVertColorInfluence);
        Shader.SetGlobal("_B_Influence", blueVertColorInfluence);
    }

    /// <summary>Changes only the strength. Use this while the wind blows: other changes would make all trees jump.</summary>
    public void Blow(float strength) => Shader.SetGlobal(_directionId, new Vector4(Transform.Forward * strength, 0));

    /// <summary>
    /// The length of the direction carries the strength: a forward axis of (0, 0, 1) with strength
    /// 0.7 gives (0, 0, 0.7), so the vector must not be normalized here.
    /// </summary>
    private static void SetWind(Vector3 direction, float size)
    {
        Shader.SetGlobal(_directionId, new Vector4(direction, 0));
        Shader.SetGlobal("_Wind_Size", size);
    }
}
