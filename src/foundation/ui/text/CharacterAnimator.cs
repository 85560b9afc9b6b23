namespace Kx.TextAnimation;

/// <summary>Changes single characters of a text.</summary>
public interface ICharacterAnimator
{
    /// <summary>What link tags call it.</summary>
    string Id { get; }

    /// <param name="inOriginalPositions">Where the text was set, by vertex.</param>
    /// <param name="inVisibleCharacterIndex">How many visible characters stand before.</param>
    void UpdateAnimation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength);
}

/// <summary>An animator as content sets it up. All texts that use it share it.</summary>
public abstract class CharacterAnimator : Asset, ICharacterAnimator
{
    [Authored] private string _id = "";

    public new virtual string Id => _id;

    public virtual void UpdateAnimation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex, float inStrength) =>
        UpdateAnimationImplementation(inTextInfo, inCharInfo, inOriginalPositions, inVisibleCharacterIndex, Maths.Clamp01(inStrength));

    protected abstract void UpdateAnimationImplementation(TextInfo inTextInfo, in TextCharacter inCharInfo, Vector3[] inOriginalPositions, int inVisibleCharacterIndex,
        float inStrength);

    /// <summary>The middle of a character.</summary>
    protected static Vector3 CenterOf(in TextCharacter character, Vector3[] positions)
    {
        int first = character.FirstVertex;
        return (positions[first] + positions[first + 1] + positions[first + 2] + positions[first + 3]) / 4;
    }

    /// <summary>Moves the corners of a character about a point, as far as the strength allows.</summary>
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

    /// <summary>0 to 1 and back.</summary>
    protected static float PingPong(float phase) => 1 - MathF.Abs((phase % 2 + 2) % 2 - 1);
}

/// <summary>Animators that belong together.</summary>
public class CharacterAnimatorCollection : Asset
{
    public List<CharacterAnimator> characterAnimators = [];
}
