/// <summary>One of the buttons of <see cref="PatternRepeat"/>.</summary>
public class PatternRepeatObject : BehaviourBase
{
    public Picture image = null!;
    public Button button = null!;

    /// <summary>The button's place in the ring. -1 if it doesn't belong to the pattern.</summary>
    public int patternIndex { get; set; } = -1;
    public PatternRepeat? Game { get; set; }
    public TamselAudioInfo? Tone { get; set; }

    /// <summary>Plays the button's tone and lets it swing.</summary>
    public void Sound()
    {
        Tone?.Play(SceneObject);
        Tweens.Kill(image.Transform, complete: true);
        image.Transform.PunchRotation(new Vector3(0, 0, 14), 0.6f);
    }

    [Callable]
    public void ButtonClick()
    {
        Sound();
        image.Sprite = Game!.ButtonClick(patternIndex) ? Game.goodImage : Game.badImage;
    }
}
