/// <summary>The sounds of Deruri Dure.</summary>
public class QueensDuelAudio : BehaviourBase
{
    /// <summary>Sounds that many dice make at once are heard once in this time.</summary>
    private const float Gate = 0.4f;

    public TamselAudioInfo attackButton = new();
    public TamselAudioInfo invalidDropSlide = new();
    public TamselAudioInfo groupPickup = new();
    public TamselAudioInfo singlePickup = new();
    public TamselAudioInfo rotateRise = new();
    public TamselAudioInfo rotateLoop = new();
    public TamselAudioInfo rotateLower = new();
    public TamselAudioInfo groupDrop = new();
    public TamselAudioInfo singleDrop = new();
    public TamselAudioInfo selectionKeep = new();
    public TamselAudioInfo wallAppear = new();
    public TamselAudioInfo wallDisappear = new();
    public TamselAudioInfo wallLoop = new();
    public TamselAudioInfo attackEffect = new();

    private double _lastGated = double.NegativeInfinity;
    private bool _isRotating;

    /// <summary>Plays a sound, unless another one of this kind has just begun.</summary>
    public void PlayNow(TamselAudioInfo sound)
    {
        if (Clock.Time - _lastGated < Gate)
            return;
        _lastGated = Clock.Time;
        sound.Play(SceneObject);
    }

    public void StartRotating()
    {
        _isRotating = true;
        rotateRise.Play(SceneObject);
        rotateLoop.Play(SceneObject);
    }

    /// <summary>The first dice begin to fall.</summary>
    public void Lower()
    {
        if (!_isRotating)
            return;
        _isRotating = false;
        rotateLower.Play(SceneObject);
    }
}
