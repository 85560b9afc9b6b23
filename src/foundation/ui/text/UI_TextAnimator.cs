/*
 * Redraws a label in each late update: restores the vertices of the plain text, lets the animators
 * change each visible character and pushes the result. OnCreate collects the animators by id. When
 * the text's version changes, ReadText copies the new positions and colours and works out from the
 * links which animators belong to which character. The animators write to the label's own TextInfo
 * and get the copied positions to start from.
 */
namespace Kx.TextAnimation;

/// <summary>Animates the characters of a text: all of them, or only those within a link tag that names an animator.</summary>
public class UI_TextAnimator : BehaviourBase
{
    [Authored] private Label? _text;
    /// <summary>
    /// An authored value bypasses the clamp in AnimationStrength, but CharacterAnimator clamps
    /// again.
    /// </summary>
    [Authored] private float _animationStrength = 1;

    /// <summary>The animators that link tags can name.</summary>
    [Authored] private CharacterAnimatorCollection? _animatorCollection;
    [Authored] private List<CharacterAnimator> _globalAnimators = [];

    private readonly Dictionary<string, ICharacterAnimator> _animatorById = [];
    /// <summary>
    /// Indexed by the character's Source. Null where no link names a known animator. The list ends
    /// at the last character that has one, so check its length before reading.
    /// </summary>
    private readonly List<List<ICharacterAnimator>?> _animatorByCharacterIndex = [];
    private int _version;
    private Vector3[] _originalPositions = [];
    private uint[] _originalColors = [];

    /// <summary>The strength of all animations, from 0 to 1.</summary>
    public float AnimationStrength { get => _animationStrength; set => _animationStrength = Maths.Clamp01(value); }

    /// <summary>How many characters of the current dialogue are visible so far. Infinite if there is no dialogue.</summary>
    public static float VisibleCharacters => LocalPlayer.Current.VisibleCharacters;

    protected override void OnCreate()
    {
        _text = _text.OrNull() ?? Get<Label>();
        // If two animators share an id, the first one stays.
        foreach (var animator in _animatorCollection.OrNull()?.characterAnimators ?? [])
            _animatorById.TryAdd(animator.Id, animator);
    }

    protected override void OnLateUpdate()
    {
        if (!_text.Exists() || _animatorById.Count == 0 && _globalAnimators.Count == 0)
            return;
        var info = _text.Info;
        // Must come before the restore, which would otherwise write the old text's vertices over
        // the new ones.
        if (info.Version != _version)
            ReadText(info);
        // Each frame starts from the text without animation.
        _originalPositions.AsSpan(0, info.VertexCount).CopyTo(info.Positions);
        _originalColors.AsSpan(0, info.VertexCount).CopyTo(info.Colors);
        int visible = 0;
        for (int i = 0; i < info.CharacterCount; i++)
        {
            ref readonly var character = ref info.Characters[i];
            if (!character.IsVisible)
                continue;
            if (character.Source < _animatorByCharacterIndex.Count && _animatorByCharacterIndex[character.Source] is { } own)
            {
                foreach (var animator in own)
                    animator.UpdateAnimation(info, character, _originalPositions, visible, _animationStrength);
            }
            // These run after the animators of links, so a global one that sets positions from the
            // originals replaces their motion.
            foreach (var animator in _globalAnimators)
                animator.OrNull()?.UpdateAnimation(info, character, _originalPositions, visible, _animationStrength);
            visible++;
        }
        _text.PushVertices();
    }

    private void ReadText(TextInfo info)
    {
        _version = info.Version;
        // A range of an array is a copy, so the animators' changes to the text don't reach it.
        _originalPositions = info.Positions[..info.VertexCount];
        _originalColors = info.Colors[..info.VertexCount];
        _animatorByCharacterIndex.Clear();
        foreach (var link in info.Links)
        {
            if (!_animatorById.TryGetValue(link.Id, out var animator))
                continue;
            foreach (ref readonly var character in info.Characters.AsSpan(link.First, link.Count))
            {
                // Fills the gap up to this index: 7 in an empty list adds eight nulls. Overlapping
                // links add to the same list, in the order of the links.
                while (_animatorByCharacterIndex.Count <= character.Source)
                    _animatorByCharacterIndex.Add(null);
                (_animatorByCharacterIndex[character.Source] ??= []).Add(animator);
            }
        }
    }
}
