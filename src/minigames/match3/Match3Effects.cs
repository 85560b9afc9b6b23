/// <summary>Feathers, flashes and flights over the board. All tiles share them.</summary>
public class Match3Effects : BehaviourBase
{
    private const float FlightTime = 0.5f, FlashTime = 0.4f, RayTime = 0.3f;
    /// <summary>
    /// Every picture and particle is put at this Z, whatever Z the caller passes.
    /// </summary>
    private const float Depth = -0.5f;

    private static readonly Color[] _festive =
        [new(1, 0.42f, 0.33f), new(1, 0.8f, 0.28f), new(0.45f, 0.85f, 0.5f), new(0.35f, 0.7f, 1), new(0.75f, 0.55f, 1), Color.White];

    /// <summary>Birds fly from one end of a row or column past the other, until they are out of sight. Measured from the middle.</summary>
    private const float FlightStart = 3.5f, FlightEnd = 12;

    [Authored] private ParticleEffect _feathers;
    [Authored] private ParticleEffect _sparks;
    [Authored] private ParticleEffect _shells;

    /// <summary>A picture that is copied for each flash and flight.</summary>
    [Authored] private SpriteVisual _picture;
    [Authored] private Sprite _glow;
    [Authored] private Sprite _ring;
    [Authored] private Sprite _beam;
    [Authored] private Sprite _fan;

    /// <summary>
    /// Pictures that are switched off and wait for Take. One that is on show must not be in here,
    /// or two effects would move the same picture.
    /// </summary>
    private readonly Stack<SpriteVisual> _unused = [];
    /// <summary>
    /// Set by Fan and read by StrikeFromPeacock, so Fan has to come first. A second Fan moves the
    /// origin of all later rays.
    /// </summary>
    private Vector3 _peacock;

    /// <summary>A tile has flown off.</summary>
    public void Feathers(Vector3 at, Color color)
    {
        Emit(_feathers, 7, at, Color.Lerp(color, Color.White, 0.25f));
        Emit(_sparks, 3, at, Color.White);
    }

    public void Shine(Vector3 at) => Emit(_sparks, 8, at, Color.White);

    public void Hatch(Vector3 at, Color color)
    {
        Emit(_shells, 8, at, Color.Lerp(color, Color.White, 0.6f));
        Emit(_sparks, 5, at, Color.White);
        // The glow grows from 0.4 of the size to all of it, here from 0.64 to 1.6.
        Flash(at, color, 1.6f);
    }

    public void NewBooster(Vector3 at, Color color)
    {
        Flash(at, Color.Lerp(color, Color.White, 0.4f), 2.4f);
        Show(_ring, at, Color.White, 0.4f, 1.7f, FlashTime);
        Emit(_sparks, 10, at, Color.White);
    }

    /// <summary>A soft light that grows and fades.</summary>
    /// <param name="size">Its width in cells.</param>
    public void Flash(Vector3 at, Color color, float size) => Show(_glow, at, color, size * 0.4f, size, FlashTime);

    /// <summary>Two birds sweep a whole row or column, one from each end.</summary>
    public void Fly(Vector3 middle, Vector3 way, Color color, Sprite? bird)
    {
        // Only a positive X counts as a row. Any other direction is drawn as a column.
        bool isAcross = way.X > 0;
        // Equal start and end sizes keep Show from scaling the beam, so the stretching below has
        // the scale to itself. Show still fades it and takes it back.
        var beam = Show(_beam, middle, Color.Lerp(color, Color.White, 0.5f), 1, 1, FlashTime);
        beam.Transform.LocalRotation = Rotations.FromAngles(0, 0, isAcross ? 0 : 90);
        beam.Transform.LocalScale = new Vector3(4, 1.3f, 1);
        // The beam is turned, not its scale, so X is its length for columns too. It grows from 4
        // to 24 while it thins from 1.3 to 0.3.
        beam.Transform.TweenScale(new Vector3(FlightEnd * 2, 0.3f, 1), FlashTime).Eased(Ease.OutCubic);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Side -1 starts at +3.5 along the way and ends at -12, side 1 the other way round, so
            // the two birds cross in the middle. They come from Take, not Show, so nothing fades
            // them and the flight itself must return them.
            var flyer = Take(bird, middle - way * (side * FlightStart), Color.White, 0.7f);
            var transform = flyer.Transform;
            transform.LocalRotation = Rotations.FromAngles(0, 0, isAcross ? side * -14 : side < 0 ? 180 : 0);
            transform.TweenPosition(middle with { Z = Depth } + way * (side * FlightEnd), FlightTime).Eased(Ease.InQuad)
                .OnUpdate(() => Emit(_feathers, 1, transform.Position, color)).OnComplete(() => Return(flyer));
        }
    }

    public void Explode(Vector3 at, Color color, bool isLarge)
    {
        // A large blast has a glow and a first ring that reach 6.4. The second, coloured ring ends
        // at 4.8 and lasts 0.52 seconds instead of 0.4, so it trails behind.
        float size = isLarge ? 6.4f : 4.2f;
        Flash(at, Color.Lerp(color, Color.White, 0.5f), size);
        Show(_ring, at, Color.White, 0.6f, size, FlashTime);
        Show(_ring, at, color, 0.3f, size * 0.75f, FlashTime * 1.3f);
        Emit(_feathers, isLarge ? 30 : 16, at, color);
        Emit(_sparks, isLarge ? 24 : 14, at, Color.White);
    }

    /// <summary>A peacock opens its fan. The tiles that it clears are struck from here.</summary>
    public void Fan(Vector3 at)
    {
        _peacock = at;
        var fan = Show(_fan, at, Color.White, 0.8f, 4.6f, 0.8f);
        // The turn takes as long as the fade given to Show above. If it were longer, Return would
        // cut it off.
        fan.Transform.TweenLocalRotation(new Vector3(0, 0, 120), 0.8f, Turning.Full);
        Flash(at, Color.White, 5);
        Emit(_sparks, 26, at, Color.White);
    }

    public void StrikeFromPeacock(Vector3 at, Color color)
    {
        var way = at - _peacock;
        // The beam is placed halfway and stretched to the full distance, so that it reaches from
        // peacock to tile. For a tile 3 to the right and 3 up, it is about 4.24 long and turned by
        // 45 degrees.
        var ray = Show(_beam, _peacock + way / 2, Color.Lerp(color, Color.White, 0.4f), 1, 1, RayTime);
        ray.Transform.LocalRotation = Rotations.FromAngles(0, 0, MathF.Atan2(way.Y, way.X) * Maths.ToDegrees);
        ray.Transform.LocalScale = new Vector3(way.Length(), 0.9f, 1);
        ray.Transform.TweenScale(new Vector3(way.Length(), 0.1f, 1), RayTime);
        Flash(at, color, 1.8f);
        Emit(_feathers, 3, at, color);
    }

    /// <summary>Feathers of all colours rise over the whole board.</summary>
    public void Celebrate(Vector3 middle)
    {
        for (int i = 0; i < 70; i++)
        {
            var place = middle + new Vector3(Rng.Range(-4f, 4f), Rng.Range(-3.5f, 0.5f), 0);
            // Goes round the six colours, so 70 feathers use each 11 or 12 times. The colour is
            // set before each feather because it belongs to the effect, not to the single call.
            // The helper Emit is passed over here, as it takes no velocity.
            _feathers.Color = _festive[i % _festive.Length];
            _feathers.Emit(1, place with { Z = Depth }, new Vector3(Rng.Range(-1f, 1f), Rng.Range(2f, 6f), 0));
        }
        Emit(_sparks, 40, middle, Color.White);
    }

    private static void Emit(ParticleEffect effect, int count, Vector3 at, Color color)
    {
        // All callers share the effect, and the colour of the last one stays on it, so it is set
        // anew before every burst.
        effect.Color = color;
        effect.Emit(count, at with { Z = Depth });
    }

    private SpriteVisual Show(Sprite sprite, Vector3 at, Color color, float from, float to, float seconds)
    {
        var shown = Take(sprite, at, color, from);
        if (to != from)
            shown.Transform.TweenScale(to, seconds).Eased(Ease.OutCubic);
        // The end of the fade gives the picture back. Callers may add movement to what Show
        // returns, but must not return it themselves or keep it for longer.
        shown.TweenAlpha(0, seconds).Eased(Ease.InQuad).OnComplete(() => Return(shown));
        return shown;
    }

    private SpriteVisual Take(Sprite? sprite, Vector3 at, Color color, float size)
    {
        // Copies the template only when no used picture is free, so the number of copies grows to
        // the most that were ever shown at once.
        var taken = _unused.TryPop(out var old) ? old : _picture.SceneObject.Copy(SceneObject).Get<SpriteVisual>()!;
        (taken.Sprite, taken.Color) = (sprite, color);
        (taken.Transform.Position, taken.Transform.LocalScale) = (at with { Z = Depth }, new Vector3(size));
        // Beams, birds and fans come back turned. Without this, the next glow or ring would
        // inherit their angle. Setting the colour above likewise undoes the faded alpha.
        taken.Transform.LocalRotation = Quaternion.Identity;
        taken.SceneObject.SetActive(true);
        return taken;
    }

    private void Return(SpriteVisual shown)
    {
        // Ends whatever still moves the picture before it goes back on the stack. A leftover tween
        // would otherwise pull at it in its next use.
        Tweens.Kill(shown.SceneObject);
        shown.SceneObject.SetActive(false);
        _unused.Push(shown);
    }
}
