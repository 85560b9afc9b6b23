/// <summary>The lantern and its bearer in <see cref="FindTheTreasure"/>. Near the edges, the player moves the scene instead.</summary>
[Requires(typeof(DraggedBody))]
public class FindTheTreasure_dragTarget : BehaviourBase
{
    /// <summary>The bearer doesn't turn round for ways shorter than this.</summary>
    private const float NearEnough = 10;

    /// <summary>How far the light leans forwards, for each degree.</summary>
    private const float LeanPerDegree = 2.4f;

    /// <summary>The light is smallest just before it goes out.</summary>
    private const float SmallestLight = 0.45f;

    /// <summary>The darkness with a hole in it. It moves with the bearer.</summary>
    [Authored] private Transform _spotLight;

    /// <summary>The bearer's picture. It looks to the right.</summary>
    [Authored] private Transform _rawImage;

    /// <summary>The layers of the scene. What is nearer moves faster.</summary>
    [Authored] private Transform _BG_back, _BG_mid, _BG_fore;

    /// <summary>The parent of the hidden things. It moves with the back layer.</summary>
    [Authored] private Transform _things;

    /// <summary>How near the pointer must be to take hold of the bearer.</summary>
    public float grabRange = 110;

    /// <summary>Whether the light leans forwards, how soon, how far, and at which speed it leans most.</summary>
    public bool tiltSpotLight = true;
    public float spotlightSmooth = 5, maxSpotliteRotate = 25, maxSpotlightSpeed = 5;

    /// <summary>The area of the bearer. The scene begins to move where it ends, and is fastest at the third width.</summary>
    public float minY = -200, maxY = 200, maxXmin = 300, maxXmax = 400;

    /// <summary>How far the back layer moves to either side.</summary>
    public float UImaxX = 1200;
    public float BGspeed_back = 400, BGspeed_mid = 500, BGspeed_fore = 600;

    private DraggedBody _body = null!;
    private Vector2 _lean;

    protected override void OnCreate()
    {
        base.OnCreate();
        _body = Get<DraggedBody>()!;
    }

    /// <summary>Moves the bearer towards the pointer. Called 60 times a second while the game is played.</summary>
    /// <param name="pointer">The pointer on the field.</param>
    /// <param name="light">How much light is left, from 1 to 0.</param>
    internal void DragTargetUpdate(Vector2 pointer, float light)
    {
        var place = new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        _body.Drag(pointer, Vector2.Distance(pointer, place) <= grabRange, new Vector2(-maxXmin, minY), new Vector2(maxXmin, maxY));
        if (_body.IsDragged)
        {
            if (MathF.Abs(_body.Rest.X) > NearEnough)
                _rawImage.LocalScale = new Vector3(MathF.Sign(_body.Rest.X), 1, 1);
            Scroll(pointer.X);
        }
        ShowLight(place, _body.Speed, light);
    }

    private void Scroll(float x)
    {
        float share = Maths.Clamp01((MathF.Abs(x) - maxXmin) / (maxXmax - maxXmin)), way = -MathF.Sign(x) * share / 60;
        float at = _BG_back.LocalPosition.X;
        // The scene stops exactly at its end.
        way = Math.Clamp(way, (-UImaxX - at) / BGspeed_back, (UImaxX - at) / BGspeed_back);
        _BG_back.LocalPosition += new Vector3(way * BGspeed_back, 0, 0);
        _BG_mid.LocalPosition += new Vector3(way * BGspeed_mid, 0, 0);
        _BG_fore.LocalPosition += new Vector3(way * BGspeed_fore, 0, 0);
        _things.LocalPosition = _BG_back.LocalPosition;
    }

    /// <summary>The light leans to where the bearer goes.</summary>
    private void ShowLight(Vector2 place, Vector2 speed, float light)
    {
        float length = tiltSpotLight ? speed.Length() : 0;
        var lean = length > 0 ? speed / length * maxSpotliteRotate * Maths.Clamp01(length / maxSpotlightSpeed) * LeanPerDegree : Vector2.Zero;
        _lean = Vector2.Lerp(_lean, lean, spotlightSmooth / 60);
        _spotLight.LocalPosition = new Vector3(place + _lean, 0);
        _spotLight.LocalScale = new Vector3(float.Lerp(SmallestLight, 1, MathF.Sqrt(Maths.Clamp01(light))));
    }
}
