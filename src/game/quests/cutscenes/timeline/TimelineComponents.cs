// Components for timelines. Their methods are called by clips and buttons.

/// <summary>Starts one or more timelines.</summary>
[NotYetUsed("For scenes with several films at once. No scene has them.")]
[ManagedBehaviourManager("CinematicManager")]
public class TimelinePlayDirectors : ManagedBehaviour
{
    public bool playOnStart;
    public Director?[] playableDirectors = [];

    protected override void MStart()
    {
        base.MStart();
        if (playOnStart)
            Play();
    }

    [Callable]
    public void Play()
    {
        foreach (var director in playableDirectors)
            director.OrNull()?.Play();
    }
}

/// <summary>Plays one of several timelines on all directors in the list.</summary>
[ManagedBehaviourManager("CinematicManager")]
public class TimelinePlayOnDirectors : ManagedBehaviour
{
    public Director?[] playableDirectors = [];
    public Timeline?[] playables = [];

    [Callable]
    public void Play(int inIndex) => StartRoutine(PlayOnceReady(inIndex));

    private IEnumerator PlayOnceReady(int index)
    {
        if (playables.ElementAtOrDefault(index).OrNull() is not { } timeline)
            yield break;
        while (!CinematicManager.Initialized)
            yield return null;
        foreach (var director in playableDirectors)
            director.OrNull()?.Play(timeline);
    }
}

/// <summary>Jumps to the next important time of a timeline.</summary>
[ManagedBehaviourManager("CinematicManager")]
public class TimelineSkip : ManagedBehaviour
{
    private const float MarksPerSecond = 60;

    public Director? playableDirector;

    /// <summary>The times to jump to, in sixtieths of a second, from the first to the last.</summary>
    public float[] skipTimes = [];

    [Callable]
    public void Skip() => JumpTo(skipTimes.Select(static mark => mark / MarksPerSecond).Where(time => time > playableDirector.OrNull()?.Time));

    [Callable]
    public void SkipAll() => JumpTo(skipTimes.TakeLast(1).Where(static mark => mark >= 0).Select(static mark => mark / MarksPerSecond));

    private void JumpTo(IEnumerable<float> times)
    {
        if (playableDirector.OrNull() is not { } director)
            return;
        if (times.Take(1).ToArray() is [var time])
            director.Time = time;
        else
            Dbg.LogError("No valid skip time", this);
    }
}

/// <summary>Shows a line of text in a cutscene.</summary>
[ManagedBehaviourManager("CinematicManager")]
public class TimelineDialog : ManagedBehaviour
{
    [Authored] private KxTextLabel? _textMesh;

    [Callable]
    public void SetDialog(string inDefId) => StartRoutine(ShowOnceReady(inDefId));

    private IEnumerator ShowOnceReady(string defId)
    {
        if (!_textMesh.Exists())
            yield break;
        while (!CinematicManager.Initialized)
            yield return null;
        _textMesh.Text = BaseDef.isValidDefID(defId) ? LocalizationChartData.GetString(defId) : "";
    }
}
