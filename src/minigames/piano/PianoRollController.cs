/// <summary>The roll with the notes of a song. Later notes lie higher, and the whole roll moves down.</summary>
public class PianoRollController : BehaviourBase
{
    private const float BeatHeight = 100, LaneWidth = 110;

    /// <summary>The note that is copied for each note of the song.</summary>
    [Authored] private PianoNoteController _pianoNotePrefab;

    /// <summary>How far the roll moves in each step of the game.</summary>
    public float rollStep = 5;

    public List<PianoBeatController> Beats { get; } = [];

    public void SetUp(PianoSong song)
    {
        float height = 0;
        foreach (var beat in song.bars.SelectMany(static bar => bar.beats))
        {
            var row = new SceneObject($"Beat{Beats.Count}", SceneObject, rect: true);
            row.Layer = SceneObject.Layer;
            row.Transform.LocalPosition = new Vector3(0, height, 0);
            var controller = row.Add<PianoBeatController>();
            foreach (var note in beat.notes.Where(static note => note.pitch != PianoSong.Pitch.NONE))
            {
                var picture = _pianoNotePrefab.SceneObject.Copy(row, active: true).Get<PianoNoteController>()!;
                picture.Transform.LocalPosition = new Vector3(note.index * LaneWidth, 0, 0);
                picture.SetUp(note);
                controller.Add(picture);
            }
            Beats.Add(controller);
            height += BeatHeight;
        }
        _pianoNotePrefab.SceneObject.Destroy();
    }

    /// <summary>Moves the roll by one step.</summary>
    public void QuickGameUpdate() => Transform.LocalPosition -= new Vector3(0, rollStep, 0);
}
