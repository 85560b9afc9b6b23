/// <summary>The notes of one beat, which are played together.</summary>
public class PianoBeatController : BehaviourBase
{
    private readonly List<PianoNoteController> _notes = [];

    /// <summary>Which keys the beat needs. All others must be up.</summary>
    public bool[] Keys { get; } = new bool[PianoSong.Lanes];

    /// <summary>The number of zones that the beat has reached.</summary>
    public int Zones { get; set; }
    public bool IsOver { get; private set; }

    public void Add(PianoNoteController note)
    {
        _notes.Add(note);
        Keys[note.Lane] = true;
    }

    public void End(bool isPlayed)
    {
        IsOver = true;
        foreach (var note in _notes)
            note.End(isPlayed);
    }
}
