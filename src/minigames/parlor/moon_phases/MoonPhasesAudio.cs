/// <summary>The sounds of Zezu Roriri.</summary>
public class MoonPhasesAudio : BehaviourBase
{
    public TamselAudioInfo tilePlaced = new();
    public TamselAudioInfo tileSelected = new();
    public TamselAudioInfo tilesReturned = new();
    public TamselAudioInfo tokenStart = new();
    public TamselAudioInfo tokenStop = new();
}
