/// <summary>Tells the tweens how many there will be at a time, so that none is the one that makes room.</summary>
public partial class TweenManager : SingletonManagerBase<TweenManager>
{
    private const int MostTweens = 1000;

    [Authored] private int _tweenersCapacity = 275;
    [Authored] private int _sequencesCapacity = 75;

    public int TweenersCapacity => _tweenersCapacity;
    public int SequencesCapacity => _sequencesCapacity;

    public static void SetTweensCapacity(int tweenersCapacity, int sequencesCapacity)
    {
        Check(tweenersCapacity, nameof(tweenersCapacity));
        Check(sequencesCapacity, nameof(sequencesCapacity));
        if (instance.Exists())
            (instance._tweenersCapacity, instance._sequencesCapacity) = (tweenersCapacity, sequencesCapacity);
        Tweens.Reserve(tweenersCapacity + sequencesCapacity);

        static void Check(int capacity, string name)
        {
            if (capacity is < 1 or > MostTweens)
                throw new ArgumentException($"{name} must be between 1 and {MostTweens} inclusive");
        }
    }

    [AtStart(StartMoment.AfterFirstScene)]
    private static async void Begin()
    {
        await Pause.Until(static () => instance.Exists());
        SetTweensCapacity(instance!._tweenersCapacity, instance._sequencesCapacity);
    }
}
