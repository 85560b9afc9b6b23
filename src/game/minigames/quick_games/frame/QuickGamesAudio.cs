/// <summary>The sounds that all quick games share.</summary>
public class QuickGamesAudio : BehaviourBase
{
    public TamselAudioEmitter music = null!;
    public TamselAudioEmitter stingerWin = null!;
    public TamselAudioEmitter stingerLose = null!;
}
