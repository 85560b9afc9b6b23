/// <summary>Reserves memory for tweens at the start, so that none has to be allocated while the game runs.</summary>
public class TweenManager : SingletonManagerBase<TweenManager>
{
    /// <summary>
    /// Limits each capacity by itself, not their sum: 1000 and 1000 pass and reserve 2000.
    /// </summary>
    private const int MaxTweens = 1000;

    [Authored] private int _tweenersCapacity = 275;
    [Authored] private int _sequencesCapacity = 75;

    public int TweenersCapacity => _tweenersCapacity;
    public int SequencesCapacity => _sequencesCapacity;

    public static void SetTweensCapacity(int tweenersCapacity, int sequencesCapacity)
    {
        // Both checks run before anything changes, so a bad value throws and leaves the stored
        // capacities and the reservation as they were.
        Check(tweenersCapacity, nameof(tweenersCapacity));
        Check(sequencesCapacity, nameof(sequencesCapacity));
        if (instance.Exists())
            (instance._tweenersCapacity, instance._sequencesCapacity) = (tweenersCapacity, sequencesCapacity);
        // Both kinds go into one reservation: the default values give 275 + 75 = 350.
        Tweens.Reserve(tweenersCapacity + sequencesCapacity);

        static void Check(int capacity, string name)
        {
            if (capacity is < 1 or > MaxTweens)
                throw new ArgumentException($"{name} must be between 1 and {MaxTweens} inclusive");
        }
    }

    [AtStart(StartMoment.AfterFirstScene)]
    private static async void Begin()
    {
        // The capacities are fields of the instance, so they can't be read until it exists.
        await Pause.Until(static () => instance.Exists());
        SetTweensCapacity(instance!._tweenersCapacity, instance._sequencesCapacity);
    }
}
