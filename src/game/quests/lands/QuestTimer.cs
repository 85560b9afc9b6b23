/// <summary>Counts some seconds down. Its object is only visible meanwhile.</summary>
public class QuestTimer : BehaviourBase
{
    private const int Minute = 60;

    public KxTextLabel textLabel;

    /// <summary>How long the timer runs, in seconds.</summary>
    public float time;

    /// <summary>The object whose state lets the timer run. Players who come later see only the seconds that are left.</summary>
    public NetworkedObjectInfo? stateOf;
    [Runtime] public bool started;
    [Runtime] public float timeRemaining;

    [Callable]
    public void StartTimer()
    {
        timeRemaining = MathF.Max(0, time - (stateOf.OrNull()?.StateAge ?? 0));
        started = timeRemaining > 0;
        Show();
        SceneObject.SetActive(started);
    }

    [Callable]
    public void HideTimer() => SceneObject.SetActive(false);

    protected override void OnUpdate()
    {
        if (!started)
            return;
        timeRemaining = Math.Max(timeRemaining - Clock.DeltaTime, 0);
        Show();
        if (timeRemaining > 0)
            return;
        started = false;
        HideTimer();
    }

    /// <summary>Shows full seconds. The last one counts until it is over.</summary>
    private void Show()
    {
        int seconds = (int)MathF.Ceiling(timeRemaining);
        textLabel.Text = $"{seconds / Minute}:{seconds % Minute:00}";
    }
}
