/// <summary>The bird of <see cref="Flappy"/>.</summary>
public class FlappyPlayerController : BehaviourBase
{
    /// <summary>By how many degrees the bird's beak points down for each unit per second of its fall.</summary>
    private const float AnglePerSpeed = 0.05f;

    [Authored] private Transform _wing;

    /// <summary>The part of the bird that can hit something.</summary>
    public float Radius = 30;

    private float _velocity;

    public Rect Place => (Rect)Transform;

    public void Flap(float speed)
    {
        _velocity = speed;
        _wing.LocalAngles = new Vector3(0, 0, 50);
        _wing.TweenLocalRotation(new Vector3(0, 0, -30), 0.18f);
    }

    /// <summary>Moves the bird up or down by its speed. It can't leave the picture at its top.</summary>
    public void Fall(float faster, float seconds)
    {
        _velocity -= faster;
        float most = Place.ParentRect!.Height / 2 - Radius;
        float y = Place.AnchoredPosition.Y + _velocity * seconds;
        if (y > most)
            (y, _velocity) = (most, Math.Min(_velocity, 0));
        Place.AnchoredPosition = Place.AnchoredPosition with { Y = y };
        Transform.LocalAngles = new Vector3(0, 0, Math.Clamp(_velocity * AnglePerSpeed, -40, 24));
    }

    /// <summary>Sits down at home, or falls out of the picture.</summary>
    public void ShowEnd(bool isAtHome, Rect home)
    {
        Transform.TweenLocalRotation(new Vector3(0, 0, isAtHome ? 0 : -170), 0.5f);
        Place.TweenAnchoredY(isAtHome ? home.AnchoredPosition.Y + home.Height / 2 : -Place.ParentRect!.Height, isAtHome ? 0.5f : 1);
    }
}
