/// <summary>Plays a sound when the player presses a slider and another when the player releases it.</summary>
public class UI_SliderSoundPlayer : BehaviourBase, IPointerDown, IPointerUp
{
    [Authored] private TamselAudioEmitter? _sliderStartSound;
    [Authored] private TamselAudioEmitter? _sliderEndSound;

    // The names of the fields are swapped: the "end" sound plays at the start. Content relies on this.
    public void OnPointerDown(PointerEvent pointer) => _sliderEndSound.OrNull()?.Play();

    public void OnPointerUp(PointerEvent pointer) => _sliderStartSound.OrNull()?.Play();
}
