/// <summary>Counts some seconds down. Its object is only visible meanwhile.</summary>
public class QuestTimer : BehaviourBase
{
    private const int Minute = 60;

    public KxTextLabel textLabel;

    /// <summary>How long the timer runs, in seconds.</summary>
    public float time;
    [Runtime] public bool started;
    [Runtime] public float timeRemaining;

    [Callable]
    public void StartTimer()
    {
        (started, timeRemaining) = (true, time);
        Show();
        SceneObject.SetActive(true);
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
