namespace Kx.TextAnimation;

/// <summary>Characters bob up and down, one after the other.</summary>
public class SinBob : CharacterAnimator
{
    [Authored] private float _speedScale = 25;
    [Authored] private float _amplitude = 5;
    [Authored] private float _frequency = 1;

    protected override void UpdateAnimationImplementation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex,
        float inStrength)
    {
        float height = MathF.Sin(inCharInfo.Source / _frequency + Clock.Wrap(Clock.RealTime) * _speedScale) * _amplitude;
        Shift(inTextInfo, inCharInfo, inOriginalPositions, new Vector3(0, height * inStrength, 0));
    }
}

/// <summary>Characters tremble about their places.</summary>
public class PerlinShake : CharacterAnimator
{
    [Authored] private float _speedScale = 25;
    [Authored] private Vector2 _moveScale = new(5);

    protected override void UpdateAnimationImplementation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex,
        float inStrength)
    {
        var corner = inOriginalPositions[inCharInfo.FirstVertex];
        float time = Clock.Wrap(Clock.RealTime) * _speedScale;
        var offset = new Vector2(Noise.At(corner.X + time, corner.Y + time), Noise.At(corner.X + MathF.PI + time, corner.Y + MathF.PI + time)) - new Vector2(0.5f);
        Shift(inTextInfo, inCharInfo, inOriginalPositions, new Vector3(offset * _moveScale * inStrength, 0));
    }
}

/// <summary>Characters turn; without strength they stand upright.</summary>
public class Rotate : CharacterAnimator
{
    [Authored] private float _speedScale = 25;

    protected override void UpdateAnimationImplementation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex,
        float inStrength)
    {
        float angle = (float)(Clock.RealTime * _speedScale % 360);
        float eased = Maths.Lerp(angle < 180 ? 0 : 360, angle, inStrength);
        Apply(inTextInfo, inCharInfo, inOriginalPositions, CenterOf(inCharInfo, inOriginalPositions), Matrix4x4.CreateRotationZ(eased * Maths.ToRadians), 1);
    }
}

/// <summary>Characters run through the colours of a gradient and back.</summary>
public class ColorChange : CharacterAnimator
{
    [Authored] private float _speedScale = 25;
    [Authored] private Gradient _gradient = new();

    /// <summary>By place, so that colours run through the characters; else each character has one colour.</summary>
    [Authored] private bool _offsetByVertPosition = true;
    [Authored] private float _offset = 0.1f;

    protected override void UpdateAnimationImplementation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex,
        float inStrength)
    {
        float time = Clock.Wrap(Clock.RealTime) * _speedScale;
        for (int i = inCharInfo.FirstVertex; i < inCharInfo.FirstVertex + 4; i++)
            inTextInfo.Colors[i] = _gradient.Evaluate(PingPong(time + _offset * (_offsetByVertPosition ? inTextInfo.Positions[i].X : inCharInfo.Source))).Packed;
    }
}

/// <summary>Characters move, turn and grow along curves.</summary>
public class TRSByCurve : CharacterAnimator
{
    [Authored] private Curve _moveXCurve = new();
    [Authored] private Curve _moveYCurve = new();
    [Authored] private Vector2 _moveSpeed = new(25);
    [Authored] private Vector2 _moveCurveScale = Vector2.One;
    [Authored] private Curve _rotateCurve = new();
    [Authored] private float _rotationSpeed = 25;
    [Authored] private Curve _scaleCurve = new();
    [Authored] private float _scaleSpeed = 1;
    [Authored] private float _scaleCurveScale = 1;
    [Authored] private float _curveOffsetPerCharacter = 0.1f;

    protected override void UpdateAnimationImplementation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex,
        float inStrength)
    {
        float time = Clock.Wrap(Clock.RealTime), offset = _curveOffsetPerCharacter * inCharInfo.Source;
        var move = new Vector2(_moveXCurve.Evaluate(offset + time * _moveSpeed.X), _moveYCurve.Evaluate(offset + time * _moveSpeed.Y)) * _moveCurveScale;
        float turn = _rotateCurve.Evaluate(offset + time * _rotationSpeed) * MathF.Tau;
        float scale = _scaleCurve.Evaluate(offset + time * _scaleSpeed) * _scaleCurveScale;
        var matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationZ(turn) * Matrix4x4.CreateTranslation(move.X, move.Y, 0);
        Apply(inTextInfo, inCharInfo, inOriginalPositions, CenterOf(inCharInfo, inOriginalPositions), matrix, inStrength);
    }
}

/// <summary>Characters stretch and lean over on their line.</summary>
public class ScaleAndSkew : CharacterAnimator
{
    [Authored] private float _duration = 1;
    [Authored] private Curve _scaleXCurve = new();
    [Authored] private Curve _scaleYCurve = new();

    /// <summary>Degrees.</summary>
    [Authored] private Curve _skewCurve = new();

    protected override void UpdateAnimationImplementation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex,
        float inStrength)
    {
        float phase = (float)(Clock.RealTime / _duration % 1);
        var matrix = Matrix4x4.CreateScale(_scaleXCurve.Evaluate(phase), _scaleYCurve.Evaluate(phase), 0);
        // What stands above the line goes to the side.
        matrix.M21 = matrix.M22 * MathF.Tan(_skewCurve.Evaluate(phase) * Maths.ToRadians);
        Apply(inTextInfo, inCharInfo, inOriginalPositions, CenterOf(inCharInfo, inOriginalPositions) with { Y = inCharInfo.Baseline }, matrix, inStrength);
    }
}

/// <summary>Characters appear one after the other, as a dialogue tells them or by themselves.</summary>
public class FadeInCharacters : CharacterAnimator
{
    /// <summary>So many are on their way at once.</summary>
    private const float Width = 6;

    [Authored] private Vector3 _startOffset;
    [Authored] private Curve _fadeCurve = Curve.Linear();

    /// <summary>Characters a second where no dialogue counts them.</summary>
    [Authored] private float _defaultFadeSpeed = 6;

    private double _startTime;

    protected override void UpdateAnimationImplementation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex,
        float inStrength)
    {
        float count = UI_TextAnimator.VisibleCharacters;
        if (float.IsPositiveInfinity(count))
        {
            if (_startTime == 0)
                _startTime = Clock.RealTime;
            count = (float)(Clock.RealTime - _startTime) * _defaultFadeSpeed;
        }
        float shown = Maths.Clamp01(_fadeCurve.Evaluate(Math.Clamp(count - inVisibleCharacterIndex, 0, Width) / Width));
        uint color = inTextInfo.Colors[inCharInfo.FirstVertex] & 0xFFFFFF00 | (uint)(shown * 255);
        for (int i = inCharInfo.FirstVertex; i < inCharInfo.FirstVertex + 4; i++)
        {
            inTextInfo.Colors[i] = color;
            inTextInfo.Positions[i] += _startOffset * (1 - shown);
        }
    }
}
