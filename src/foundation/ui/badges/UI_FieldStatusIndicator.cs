/// <summary>Shows whether the text in an input field is valid, invalid or still being checked.</summary>
public class UI_FieldStatusIndicator : BehaviourBase
{
    public enum FieldStatus { Empty = 0, Verifying = 1, Invalid = 2, Valid = 3 }

    [Authored] private KxImage? _statusImage;
    [Authored] private Shape? _backgroundRectangle;
    [Authored] private Shape? _statusBorderRectangle;
    [Authored] private Sprite? _emptySprite;
    [Authored] private Sprite? _verifyingSprite;
    [Authored] private Sprite? _invalidSprite;
    [Authored] private Sprite? _validSprite;
    [Authored] private Color _offColor = new(0.5f, 0.5f, 0.5f);
    [Authored] private Color _onColor = Color.White;
    [Authored] private Color _emptyColor = Color.Clear;
    [Authored] private Color _verifyingColor = Color.Clear;
    [Authored] private Color _invalidColor = new(1, 0, 0);
    [Authored] private Color _validColor = Color.Clear;
    [Authored] private TamselAudioEmitter? _validSoundFX;
    [Authored] private TamselAudioEmitter? _invalidSoundFX;
    [Authored] private TamselAudioEmitter? _emptySoundFX;

    /// <summary>
    /// Null until the first SetStatus. This differs from Empty, so that the first call with Empty
    /// isn't skipped as a repetition and really sets the pictures and colours.
    /// </summary>
    private FieldStatus? _currentStatus;

    protected override void OnEnable()
    {
        if (!_statusImage.Exists())
            _statusImage = Get<KxImage>();
        // A status that was set before the object was enabled stays, and so does the last one when
        // the object is hidden and shown again.
        if (_currentStatus is null)
            SetStatus(FieldStatus.Empty, false);
    }

    public void SetStatus(FieldStatus inStatus, bool inPlayAudio)
    {
        // Callers may report the same status again and again, for example at each key press. The
        // animation doesn't restart and the sound doesn't repeat.
        if (_currentStatus == inStatus)
            return;
        _currentStatus = inStatus;
        if (_statusImage.Exists())
        {
            // The image may still be turning from the last status. Stopping that alone would leave
            // it tilted, so the rotation is reset before the new animation starts from it.
            Tweens.Kill(_statusImage.Transform);
            _statusImage.Transform.LocalRotation = Quaternion.Identity;
            Show(_statusImage, inStatus);
        }
        if (inPlayAudio)
            SoundOf(inStatus).OrNull()?.Play();
    }

    private void Show(KxImage image, FieldStatus status)
    {
        (image.Sprite, var border) = status switch
        {
            FieldStatus.Verifying => (_verifyingSprite, _verifyingColor),
            FieldStatus.Invalid => (_invalidSprite, _invalidColor),
            FieldStatus.Valid => (_validSprite, _validColor),
            _ => (_emptySprite, _emptyColor),
        };
        // The background lights up for Valid alone. Verifying, Invalid and Empty share the off
        // colour, and the border and the picture tell them apart.
        if (_backgroundRectangle.Exists())
            _backgroundRectangle.Color = status == FieldStatus.Valid ? _onColor : _offColor;
        if (_statusBorderRectangle.Exists())
            _statusBorderRectangle.OutlineColor = border;
        switch (status)
        {
            case FieldStatus.Verifying:
                // This swing lasts until SetStatus kills it at the next change of status.
                image.Transform.TweenLocalRotation(new Vector3(0, 0, -60), 0.25f).Eased(Ease.InOutQuad).Looped(-1, LoopKind.BackAndForth);
                break;
            case FieldStatus.Invalid:
                image.Transform.PunchRotation(new Vector3(0, 0, 25), 0.5f);
                break;
            case FieldStatus.Valid:
                // SetStatus resets the rotation but not the scale. An earlier punch that was
                // stopped halfway would otherwise leave its size as the start of this one.
                image.Transform.LocalScale = Vector3.One;
                image.Transform.PunchScale(Vector3.One, 0.25f, elasticity: 0.5f);
                break;
        }
    }

    /// <summary>
    /// Verifying has no sound, so SetStatus plays nothing for it even when audio is asked for.
    /// </summary>
    private TamselAudioEmitter? SoundOf(FieldStatus status) => status switch
    {
        FieldStatus.Empty => _emptySoundFX,
        FieldStatus.Invalid => _invalidSoundFX,
        FieldStatus.Valid => _validSoundFX,
        _ => null,
    };
}
