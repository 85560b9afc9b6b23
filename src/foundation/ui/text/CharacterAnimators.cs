/*
 * Computes motion and colour for one character at a time, as UI_TextAnimator asks for it in each
 * frame. The call arrives through CharacterAnimator.UpdateAnimation, which limits the strength to
 * 0 to 1 and hands over to UpdateAnimationImplementation. The effects follow the clock and write
 * to the character's four vertices. Those that use Shift or Apply start from the original
 * positions, so of several on one character the last decides its place, whereas FadeInCharacters
 * adds to what is there. Apart from the start time in FadeInCharacters, the animators keep only
 * their settings.
 */
namespace Kx.TextAnimation;

/// <summary>Moves characters up and down like a wave.</summary>
public class SinBob : CharacterAnimator
{
    [Authored] private float _speedScale = 25;
    [Authored] private float _amplitude = 5;
    /// <summary>
    /// Divides the character's index in the phase, so a larger value makes longer waves. At 1,
    /// neighbours are 1 radian apart and a wave spans about 6.3 characters. Must not be 0.
    /// </summary>
    [Authored] private float _frequency = 1;

    protected override void UpdateAnimationImplementation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength)
    {
        float height = MathF.Sin(inCharInfo.Source / _frequency + Clock.Wrap(Clock.RealTime) * _speedScale) * _amplitude;
        Shift(inTextInfo, inCharInfo, inOriginalPositions, new Vector3(0, height * inStrength, 0));
    }
}

/// <summary>Makes characters tremble.</summary>
public class PerlinShake : CharacterAnimator
{
    [Authored] private float _speedScale = 25;
    [Authored] private Vector2 _moveScale = new(5);

    protected override void UpdateAnimationImplementation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength)
    {
        // The original corner gives each place in the text its own noise. As it doesn't move with
        // the shake, the result doesn't feed back into the next sample.
        var corner = inOriginalPositions[inCharInfo.FirstVertex];
        float time = Clock.Wrap(Clock.RealTime) * _speedScale;
        float x = Noise.At(corner.X + time, corner.Y + time);
        // Shifted by pi on both axes, so that x and y don't read the same noise, which would move
        // the character only along a diagonal.
        float y = Noise.At(corner.X + MathF.PI + time, corner.Y + MathF.PI + time);
        // Centres noise from 0 to 1 around zero. With a scale of 5, a value of 0.9 moves the
        // character by 2 at full strength.
        var offset = new Vector2(x, y) - new Vector2(0.5f);
        Shift(inTextInfo, inCharInfo, inOriginalPositions, new Vector3(offset * _moveScale * inStrength, 0));
    }
}

/// <summary>Rotates characters.</summary>
public class Rotate : CharacterAnimator
{
    [Authored] private float _speedScale = 25;

    protected override void UpdateAnimationImplementation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength)
    {
        // In degrees. The remainder is taken before the cast to float, so the angle keeps its
        // precision as the clock grows.
        float angle = (float)(Clock.RealTime * _speedScale % 360);
        // Weakens the turn towards the nearer upright position, 0 or 360. At strength 0.5, 90
        // degrees become 45, and 270 become 315, which is 45 the other way.
        float eased = Maths.Lerp(angle < 180 ? 0 : 360, angle, inStrength);
        var center = CenterOf(inCharInfo, inOriginalPositions);
        // The strength is already in the angle, hence the 1. Blending positions instead would
        // shrink the character: at half strength and 180 degrees, its corners would meet at the
        // centre.
        Apply(inTextInfo, inCharInfo, inOriginalPositions, center, Matrix4x4.CreateRotationZ(eased * Maths.ToRadians), 1);
    }
}

/// <summary>Changes the colour of characters along a gradient and back.</summary>
public class ColorChange : CharacterAnimator
{
    [Authored] private float _speedScale = 25;
    [Authored] private Gradient _gradient = new();

    /// <summary>
    /// If true, the colours change smoothly within each character. If false, each character has a single colour.
    /// </summary>
    [Authored] private bool _offsetByVertPosition = true;
    /// <summary>
    /// Steps along the gradient per character or per unit of X. At 0.1, characters 0 and 10 are at
    /// opposite ends, and character 20 has the colour of 0 again.
    /// </summary>
    [Authored] private float _offset = 0.1f;

    protected override void UpdateAnimationImplementation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength)
    {
        float time = Clock.Wrap(Clock.RealTime) * _speedScale;
        for (int i = inCharInfo.FirstVertex; i < inCharInfo.FirstVertex + 4; i++)
        {
            // Reads the current positions, not the original ones, so sideways motion by an
            // animator that ran earlier in the frame also shifts the colours.
            float position = _offsetByVertPosition ? inTextInfo.Positions[i].X : inCharInfo.Source;
            // Replaces the whole colour, including alpha. FadeInCharacters on the same character
            // must run later, or its fade is lost.
            inTextInfo.Colors[i] = _gradient.Evaluate(PingPong(time + _offset * position)).Packed;
        }
    }
}

/// <summary>Moves, rotates and scales characters along curves.</summary>
[NotYetUsed("For texts whose letters move along curves. The talks move them in other ways.")]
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

    protected override void UpdateAnimationImplementation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength)
    {
        float time = Clock.Wrap(Clock.RealTime), offset = _curveOffsetPerCharacter * inCharInfo.Source;
        float x = _moveXCurve.Evaluate(offset + time * _moveSpeed.X);
        float y = _moveYCurve.Evaluate(offset + time * _moveSpeed.Y);
        var move = new Vector2(x, y) * _moveCurveScale;
        // A curve value of 1 is a full turn.
        float rotation = _rotateCurve.Evaluate(offset + time * _rotationSpeed) * MathF.Tau;
        float scale = _scaleCurve.Evaluate(offset + time * _scaleSpeed) * _scaleCurveScale;
        // The leftmost matrix acts first: scale, rotate, then move. With the move last, its
        // distance is neither scaled nor rotated.
        var matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationZ(rotation) * Matrix4x4.CreateTranslation(move.X, move.Y, 0);
        Apply(inTextInfo, inCharInfo, inOriginalPositions, CenterOf(inCharInfo, inOriginalPositions), matrix, inStrength);
    }
}

/// <summary>Stretches and slants characters.</summary>
public class ScaleAndSkew : CharacterAnimator
{
    [Authored] private float _duration = 1;
    [Authored] private Curve _scaleXCurve = new();
    [Authored] private Curve _scaleYCurve = new();

    /// <summary>The slant in degrees.</summary>
    [Authored] private Curve _skewCurve = new();

    protected override void UpdateAnimationImplementation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength)
    {
        // Runs from 0 to 1 once per _duration and starts again. It doesn't depend on the
        // character, so they all change in step.
        float phase = (float)(Clock.RealTime / _duration % 1);
        var matrix = Matrix4x4.CreateScale(_scaleXCurve.Evaluate(phase), _scaleYCurve.Evaluate(phase), 0);
        // The further a point is above the baseline, the further it moves to the side.
        matrix.M21 = matrix.M22 * MathF.Tan(_skewCurve.Evaluate(phase) * Maths.ToRadians);
        // Points on the baseline keep their height and aren't slanted. At 45 degrees and a
        // vertical scale of 2, a corner 10 above it ends up 20 above and moves 20 to the side.
        var pivot = CenterOf(inCharInfo, inOriginalPositions) with { Y = inCharInfo.Baseline };
        Apply(inTextInfo, inCharInfo, inOriginalPositions, pivot, matrix, inStrength);
    }
}

/// <summary>Fades characters in one after the other. In a dialogue, they follow the pace of the dialogue.</summary>
public class FadeInCharacters : CharacterAnimator
{
    /// <summary>How many characters fade in at the same time.</summary>
    private const float FadingCharacters = 6;

    [Authored] private Vector3 _startOffset;
    [Authored] private Curve _fadeCurve = Curve.Linear();

    /// <summary>Characters per second outside of dialogues.</summary>
    [Authored] private float _defaultFadeSpeed = 6;

    /// <summary>
    /// 0 means not started. Set by the first call outside a dialogue.
    /// </summary>
    private double _startTime;

    protected override void UpdateAnimationImplementation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength)
    {
        float count = UI_TextAnimator.VisibleCharacters;
        if (float.IsPositiveInfinity(count))
        {
            if (_startTime == 0)
                _startTime = Clock.RealTime;
            count = (float)(Clock.RealTime - _startTime) * _defaultFadeSpeed;
        }
        // A character starts to fade when the count passes its index and is done 6 characters
        // later. With a count of 8, the curve gets 0 for index 8, 3 / 6 = 0.5 for index 5 and 1
        // for index 2.
        float shown = _fadeCurve.Evaluate(Math.Clamp(count - inVisibleCharacterIndex, 0, FadingCharacters) / FadingCharacters);
        // Alpha is the lowest byte. The clamp keeps a curve that leaves 0 to 1 from spilling into
        // the colour bytes. The first vertex's colour serves all four, so a gradient within the
        // character is lost.
        uint color = inTextInfo.Colors[inCharInfo.FirstVertex] & 0xFFFFFF00 | (uint)(Maths.Clamp01(shown) * 255);
        for (int i = inCharInfo.FirstVertex; i < inCharInfo.FirstVertex + 4; i++)
        {
            inTextInfo.Colors[i] = color;
            // Adds to the current position, so motion by earlier animators remains. The value
            // isn't clamped here, so a curve that rises above 1 overshoots the final place.
            inTextInfo.Positions[i] += _startOffset * (1 - shown);
        }
    }
}
