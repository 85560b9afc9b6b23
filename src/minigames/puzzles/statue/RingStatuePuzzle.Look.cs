namespace World_Challenge.World_Puzzle;

// What players see and hear of the statue: the tint of its rings, dust when they turn, and eyes that glow when it is solved.
public partial class RingStatuePuzzle
{
    private const string ColorProperty = "_Color";

    /// <summary>How long the eyes take to begin to glow, in seconds.</summary>
    public float eyeGlowTime = 1;
    public Color rightColor = Color.White;
    public Color wrongColor = Color.White;

    /// <summary>How strongly the ground shakes when a ring turns.</summary>
    public float impulseIntensity = 2.5f;
    public CameraImpulse? impulseSource;
    public SceneObject? eyes;
    public SceneObject? solvedFX;

    /// <summary>An effect for each ring. They are switched on when they are first needed.</summary>
    public List<SceneObject> rotateFX = [];

    /// <summary>A template with sounds.</summary>
    [Authored] private SceneObject? _ringAudioPrefab;

    private ParticleEffect?[] _rotateFX = [];
    private Color _startingColor = Color.White;

    private void PrepareLook()
    {
        if (_ringAudioPrefab.Exists())
            _ringAudioPrefab.Copy(SceneObject, active: true);
        impulseSource = impulseSource.OrNull() ?? Get<CameraImpulse>();
        _rotateFX = new ParticleEffect?[rotateFX.Count];
        rings[0].SplitAllMaterials();
        _startingColor = rings[0].GetChildComponentOfType<Visual>().OrNull()?.Material.OrNull()?.GetColor(ColorProperty) ?? Color.White;
    }

    public void UpdateColor(int inIndex, ERingState inRingState)
    {
        if ((uint)inIndex >= (uint)rings.Count)
            return;
        var color = inRingState switch
        {
            ERingState.STARTING => _startingColor,
            ERingState.RIGHT => rightColor,
            _ => wrongColor,
        };
        rings[inIndex].SetAllChildColors(ColorProperty, color, shared: false);
    }

    /// <summary>Another player may have turned the ring, so the one that this player has chosen stays chosen.</summary>
    public void PlayRingFX(int inIndex)
    {
        if ((uint)inIndex >= (uint)rings.Count)
            return;
        PlayAudio($"AudioRing{inIndex}");
        if (inIndex < rotateFX.Count)
        {
            if (rotateFX[inIndex].Active)
                _rotateFX[inIndex].OrNull()?.Play();
            else
            {
                rotateFX[inIndex].SetActive(true);
                _rotateFX[inIndex] = rotateFX[inIndex].GetInChildren<ParticleEffect>();
            }
        }
        impulseSource.OrNull()?.Fire(-Vector3.UnitY * impulseIntensity);
    }

    public void PlayAudio(string inChildName) =>
        Transform.FindChildByName(inChildName).OrNull()?.Get<TamselAudioEmitter>().OrNull()?.Play();

    [Callable]
    public void PlayPuzzleSolved()
    {
        PlayAudio("AudioFx");
        encounterHUD.OrNull()?.SetActive(false);
        for (int i = rings.Count - 1; i >= 0; i--)
        {
            SetRing(i, false);
            UpdateColor(i, ERingState.STARTING);
        }
        StartRoutine(GlowEyes(true));
        PlaySolvedFX(true);
    }

    [Callable]
    public void ResetPuzzleSolved()
    {
        for (int i = rings.Count - 1; i >= 0; i--)
            UpdateColor(i, ERingState.STARTING);
        StartRoutine(GlowEyes(false));
        PlaySolvedFX(false);
    }

    private void PlaySolvedFX(bool inActive) => solvedFX.OrNull()?.SetActive(inActive);

    private IEnumerator GlowEyes(bool inActive)
    {
        if (!eyes.Exists())
            yield break;
        eyes.SetActive(true);
        for (float left = eyeGlowTime; left >= 0; left -= Clock.DeltaTime)
        {
            float dark = Maths.Clamp01(left / eyeGlowTime);
            SetEyes(inActive ? 1 - dark : dark);
            yield return null;
        }
        SetEyes(inActive ? 1 : 0);
        eyes.SetActive(inActive);
    }

    private void SetEyes(float glow) => eyes!.Transform.SetAllChildColors(ColorProperty, Color.White with { A = glow }, shared: false);
}
