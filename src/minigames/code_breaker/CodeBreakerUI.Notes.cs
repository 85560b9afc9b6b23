// The sheet with the answered guesses. An empty note below them waits for the next one.
public partial class CodeBreakerUI
{
    /// <summary>
    /// Seconds for which a wrong guess stays the last note before an empty one appears below it.
    /// </summary>
    private const float NextNoteDelay = 1.5f;

    /// <summary>The template of a note. It stands where the first note comes.</summary>
    public CodeNoteUI codeNoteTemplate;
    public float codeNoteSpacing = 64;

    /// <summary>More notes than this are scrolled.</summary>
    public int maxNotesVisible = 8;
    public CodeBreakerScroll? scroll;

    /// <summary>
    /// Answered guesses, oldest first. The empty note isn't among them until AddNote fills it.
    /// </summary>
    private readonly List<CodeNoteUI> _codeNotes = [];
    private CodeNoteUI? _codeNoteNextAttempt;
    private float _startPosY;
    /// <summary>
    /// True from a wrong answer until AddNextNote makes the empty note or ClearNotes starts the
    /// sheet anew.
    /// </summary>
    private bool _waitingForNextCodeNote;

    private void StartNotes()
    {
        _startPosY = codeNoteTemplate.Transform.LocalPosition.Y;
        codeNoteTemplate.SceneObject.SetActive(false);
    }

    /// <summary>
    /// Changes the template, from which later notes are copied.
    /// </summary>
    public void SetNotesCodeLength(int inLength) => codeNoteTemplate.SetCodeLength(inLength);

    public void ClearNotes()
    {
        EndLine();
        _codeNoteNextAttempt.OrNull()?.SceneObject.Destroy();
        foreach (var note in _codeNotes)
            note.SceneObject.SafeDestroy();
        _codeNotes.Clear();
        // An AddNote that still waits finds this false and adds nothing to the new sheet.
        _waitingForNextCodeNote = false;
        CreateNextCodeNote();
        scroll.OrNull()?.Clear();
        RepositionNotes();
        CoreMessageManager.SendMessage(new CodeNotesClearedMessage());
    }

    private void CreateNextCodeNote() =>
        _codeNoteNextAttempt = codeNoteTemplate.SceneObject.Copy(codeNoteTemplate.SceneObject.Parent, active: true).Get<CodeNoteUI>();

    private void RepositionNotes()
    {
        // From a start of 100 with a spacing of 64, the notes stand at 100, 36 and -28, and the
        // empty one comes next.
        float y = _startPosY;
        foreach (var note in _codeNotes)
        {
            note.Transform.LocalPosition = note.Transform.LocalPosition with { Y = y };
            note.SetSeparatorVisible(true);
            y -= codeNoteSpacing;
        }
        if (_codeNoteNextAttempt.Exists())
            _codeNoteNextAttempt.Transform.LocalPosition = _codeNoteNextAttempt.Transform.LocalPosition with { Y = y };
        ScrollToEnd();
    }

    private void ScrollToEnd()
    {
        // With room for 8 notes, a spacing of 64 and 10 answers, the sheet can move up by 128.
        if (_codeNotes.Count > maxNotesVisible)
            scroll.OrNull()?.SetMaxScrollPosition(codeNoteSpacing * (_codeNotes.Count - maxNotesVisible), autoScrollToMax: true);
    }

    private IEnumerator AddNote(CodeAttempt attempt)
    {
        // The next answer can come before the delay is over. The empty note that it needs is then
        // made at once.
        if (_waitingForNextCodeNote)
            AddNextNote();
        ScrollToEnd();
        if (_codeNoteNextAttempt.OrNull() is not { } note)
            yield break;
        _codeNoteNextAttempt = null;
        _codeNotes.Add(note);
        note.SetNote(attempt);
        note.RevealNotes();
        // The code is found, so no empty note follows.
        if (attempt.AllHintsCorrect)
            yield break;
        _waitingForNextCodeNote = true;
        yield return Wait.Seconds(NextNoteDelay);
        // During the wait, a newer answer may have set the flag again for itself. Its note is then
        // the last, and its own routine adds the empty one.
        if (_waitingForNextCodeNote && ReferenceEquals(_codeNotes.LastOrDefault(), note))
            AddNextNote();
    }

    private void AddNextNote()
    {
        _waitingForNextCodeNote = false;
        CreateNextCodeNote();
        RepositionNotes();
    }
}
