/// <summary>Counts down to the start of a run.</summary>
public class TobogganUI_Countdown : BehaviourBase
{
    private const float FadeIn = 0.25f, Hold = 0.25f, FadeOut = 0.1f;

    /// <summary>The run begins this many seconds before the last word has gone.</summary>
    private const float EarlyStart = 0.35f;

    [Authored] private AlphaGroup groupCount1;
    [Authored] private AlphaGroup groupCount2;
    [Authored] private AlphaGroup groupCount3;
    [Authored] private AlphaGroup groupCountGO;
    [Authored] private TamselAudioInfo? _countSound;
    [Authored] private TamselAudioInfo? _goSound;

    /// <summary>Loads the sounds. Otherwise the first number would be silent.</summary>
    public void Load() => _countSound?.Load(SceneObject);

    /// <summary>Ends when the run begins.</summary>
    public IEnumerator Show()
    {
        AlphaGroup[] groups = [groupCount1, groupCount2, groupCount3, groupCountGO];
        SceneObject.SetActive(true);
        var sequence = Tweens.Sequence(SceneObject);
        foreach (var group in groups)
        {
            group.Alpha = 0;
            group.SceneObject.SetActive(true);
            sequence.Call(() => (group == groupCountGO ? _goSound : _countSound)?.Play(SceneObject))
                .Append(group.TweenAlpha(1, FadeIn)).Wait(Hold).Append(group.TweenAlpha(0, FadeOut));
        }
        sequence.Call(() => SceneObject.SetActive(false));
        yield return Wait.Seconds(groups.Length * (FadeIn + Hold + FadeOut) - EarlyStart);
    }
}
