namespace Kx.TextAnimation;

/// <summary>Animates the characters of a text one by one.</summary>
public interface ICharacterAnimator
{
    /// <summary>The name by which link tags in a text refer to this animator.</summary>
    string Id { get; }

    /// <summary>Changes one character. Called in each frame.</summary>
    /// <param name="inTextInfo">The text's vertices, which this method changes.</param>
    /// <param name="inCharInfo">The character to change.</param>
    /// <param name="inOriginalPositions">The positions of all vertices without animation.</param>
    /// <param name="inVisibleCharacterIndex">The character's index, not counting spaces.</param>
    /// <param name="inStrength">How strong the effect is, from 0 to 1.</param>
    void UpdateAnimation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength);
}

/// <summary>Base of the animators that content can define. All texts share the same instance.</summary>
public abstract class CharacterAnimator : Asset, ICharacterAnimator
{
    [Authored] private string _id = "";

    public new virtual string Id => _id;

    public virtual void UpdateAnimation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength) =>
        UpdateAnimationImplementation(inTextInfo, inCharInfo, inOriginalPositions, inVisibleCharacterIndex, Maths.Clamp01(inStrength));

    protected abstract void UpdateAnimationImplementation(
        TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength);

    /// <summary>The centre of a character.</summary>
    protected static Vector3 CenterOf(in TextCharacter character, Vector3[] positions)
    {
        int first = character.FirstVertex;
        return (positions[first] + positions[first + 1] + positions[first + 2] + positions[first + 3]) / 4;
    }

    /// <summary>Transforms the corners of a character around a point. A strength below 1 weakens the effect.</summary>
    protected static void Apply(TextInfo text, in TextCharacter character, Vector3[] positions, Vector3 pivot, in Matrix4x4 matrix, float strength)
    {
        for (int i = character.FirstVertex; i < character.FirstVertex + 4; i++)
            text.Positions[i] = Vector3.Lerp(positions[i], pivot + Vector3.Transform(positions[i] - pivot, matrix), strength);
    }

    protected static void Shift(TextInfo text, in TextCharacter character, Vector3[] positions, Vector3 offset)
    {
        for (int i = character.FirstVertex; i < character.FirstVertex + 4; i++)
            text.Positions[i] = positions[i] + offset;
    }

    /// <summary>Turns a steadily growing value into one that moves from 0 to 1 and back.</summary>
    protected static float PingPong(float phase) => 1 - MathF.Abs((phase % 2 + 2) % 2 - 1);
}

/// <summary>A set of animators, which link tags in a text can use.</summary>
public class CharacterAnimatorCollection : Asset
{
    public List<CharacterAnimator> characterAnimators = [];
}
