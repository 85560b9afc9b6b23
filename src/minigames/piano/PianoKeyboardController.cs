/// <summary>The four keys of the piano, and the zones above them in which notes are judged.</summary>
public class PianoKeyboardController : BehaviourBase
{
    [Authored] private List<PianoKeyController> _keyControllers = [];

    /// <summary>The zones from the uppermost to the lowest.</summary>
    [Authored] private List<NoteTriggerController> _zones = [];

    private PianoController _parentController = null!;

    public void SetUp(PianoController game) => _parentController = game;

    /// <summary>Presses the keys that the player holds, on the keyboard, with the mouse or with fingers.</summary>
    public void UpdateInput()
    {
        for (int i = 0; i < _keyControllers.Count; i++)
        {
            if (GameKeys.Lane(i).IsHeld || _keyControllers[i].IsUnderPointer)
                _keyControllers[i].Press();
            else
                _keyControllers[i].Release();
        }
    }

    public void ReleaseAll()
    {
        foreach (var key in _keyControllers)
            key.Release();
    }

    /// <summary>Judges all beats that have reached a further zone.</summary>
    /// <returns>Whether no beat is left.</returns>
    public bool Judge(List<PianoBeatController> beats)
    {
        foreach (var beat in beats)
        {
            while (!beat.IsOver && beat.Transform.Position.Y <= _zones[beat.Zones].Top)
                NoteTriggerEntered(_zones[beat.Zones++].level, beat);
        }
        return beats.TrueForAll(static beat => beat.IsOver);
    }

    /// <param name="level">The rating in this zone, from 0 for the best. -1 if the beat is missed here.</param>
    public void NoteTriggerEntered(int level, PianoBeatController beat)
    {
        bool isPlayed = true;
        for (int i = 0; i < _keyControllers.Count; i++)
            isPlayed &= _keyControllers[i].IsDown == beat.Keys[i];
        if (level < 0)
        {
            beat.End(isPlayed: false);
            _parentController.NoteFailure();
        }
        else if (isPlayed)
        {
            beat.End(isPlayed: true);
            _parentController.NoteSuccess(level);
        }
    }
}
