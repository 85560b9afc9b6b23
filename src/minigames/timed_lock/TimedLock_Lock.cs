/// <summary>A lock of <see cref="TimedLock"/>.</summary>
public class TimedLock_Lock : BehaviourBase
{
    /// <summary>
    /// EMBER is the default, so a lock keeps it unless HidePrize is called on it.
    /// </summary>
    public enum ERewardType { EMBER = 0, REWARD = 1, NONE = 2 }

    public Transform keyhole = null!;
    public Transform key = null!;
    public Transform reward = null!;

    /// <summary>
    /// The lock, its keyhole and its key, in this order. TryLock relies on the lock being first.
    /// </summary>
    private Picture[] _pictures = [];
    /// <summary>
    /// Where the key sits in the keyhole. ShowKey puts it beside this point, and TryLock brings it
    /// back.
    /// </summary>
    private Vector3 _keyStartPosition;
    private float _speed;

    /// <summary>
    /// Must be set before TryLock or StayShut, whose flashing reads its colours and times from
    /// here.
    /// </summary>
    [Runtime] public TimedLock Game = null!;
    public ERewardType RewardType { get; private set; }
    public bool Rotating { get; private set; }
    public bool IsOpen { get; private set; }

    protected override void OnCreate()
    {
        _pictures = [Get<Picture>()!, keyhole.Get<Picture>()!, key.Get<Picture>()!];
        _keyStartPosition = key.LocalPosition;
        key.SceneObject.SetActive(false);
        keyhole.LocalAngles = new Vector3(0, 0, Rng.Range(0f, 360f));
    }

    /// <param name="speed">In degrees per second, counter-clockwise.</param>
    public void StartRotate(float speed) => (Rotating, _speed) = (true, speed);

    protected override void OnUpdate()
    {
        if (Rotating)
            keyhole.LocalAngles += new Vector3(0, 0, _speed * Clock.DeltaTime);
    }

    public void HidePrize(Sprite picture)
    {
        RewardType = ERewardType.REWARD;
        reward.Get<Picture>()!.Sprite = picture;
    }

    public void ShowKey(float offset)
    {
        key.LocalPosition = _keyStartPosition + new Vector3(offset, 0, 0);
        key.SceneObject.SetActive(true);
    }

    /// <param name="threshold">In degrees. An angle of exactly this size passes.</param>
    public bool IsUpright(float threshold) =>
        Maths.Repeat(keyhole.LocalAngles.Z, 360) is var angle && (angle <= threshold || angle >= 360 - threshold);

    /// <summary>Pushes the key in.</summary>
    public void TryLock(bool inPass)
    {
        (Rotating, IsOpen) = (false, inPass);
        key.LocalPosition = _keyStartPosition;
        if (inPass)
        {
            // Closes the gap that winThreshold allows. The caller has to ask IsUpright first,
            // because the angle is lost here.
            keyhole.LocalAngles = Vector3.Zero;
            _pictures[0].Sprite = Game.unlockImage;
            reward.PunchScale(new Vector3(0.4f), 0.4f);
        }
        else
            reward.SceneObject.SetActive(false);
        StartRoutine(Flash(inPass));
    }

    /// <summary>Ends the game for a lock that nobody has tried.</summary>
    public void StayShut()
    {
        // The round may end while this lock's key is still waiting beside it.
        key.SceneObject.SetActive(false);
        reward.SceneObject.SetActive(false);
        Rotating = false;
        StartRoutine(Flash(false));
    }

    /// <summary>Changes between white and a colour, and ends with the colour.</summary>
    private IEnumerator Flash(bool inPass)
    {
        // Even steps show the colour, odd ones white. With 3 flashes, i runs from 0 to 6: seven
        // steps, 0.7 s at 0.1 s each. The last is even for any number of flashes, so the colour
        // stays.
        for (int i = 0; i <= Game.flashes * 2; i++)
        {
            foreach (var picture in _pictures)
                picture.Color = i % 2 == 1 ? Color.White : inPass ? Game.openColor : Game.missColor;
            yield return Wait.Seconds(Game.flashTime);
        }
    }
}
