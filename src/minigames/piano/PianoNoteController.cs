/// <summary>The picture of a note on the roll.</summary>
public class PianoNoteController : BehaviourBase
{
    private const float EndSeconds = 0.25f;

    [Authored] private Picture _picture;

    /// <summary>A picture for each key.</summary>
    [Authored] private List<Sprite> _sprites = [];

    /// <summary>The tones of A, C, E and G, which are all that the song needs.</summary>
    [Authored] private List<TamselAudioInfo> _tones = [];

    private PianoSong.Note _note;

    public int Lane => _note.index;

    public void SetUp(PianoSong.Note note)
    {
        _note = note;
        _picture.Sprite = _sprites[note.index];
    }

    /// <summary>A note that was played sounds and jumps. Others fade.</summary>
    public void End(bool isPlayed)
    {
        _picture.TweenAlpha(0, EndSeconds).OnComplete(SceneObject.Destroy);
        if (!isPlayed)
            return;
        Transform.TweenScale(1.7f, EndSeconds).Eased(Ease.OutQuad);
        int tone = _note.pitch switch { PianoSong.Pitch.A => 0, PianoSong.Pitch.C => 1, PianoSong.Pitch.E => 2, _ => 3 };
        _tones[tone].Play(SceneObject);
    }
}
