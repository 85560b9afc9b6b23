/// <summary>
/// Classes for parts of a control that look different when it is on, off or disabled. The control must call them at each
/// change.
/// </summary>
public class UI_ToggleButtonGraphic : BehaviourBase
{
    /// <summary>
    /// Shared by the groups, graphics and effects below. CornerNoise has its own time.
    /// </summary>
    private const float Seconds = 0.25f;

    /// <summary>A group that is visible only in some states.</summary>
    [Authored]
    public class ToggleCanvasGroup
    {
        [Authored] private AlphaGroup? _canvasGroup;
        [Authored] private bool _onState = true;
        [Authored] private bool _offState;

        /// <summary>Whether <see cref="_disabledState"/> decides if the group is visible while the control is disabled.</summary>
        [Authored] private bool _useDisabledState;
        [Authored] private bool _disabledState;

        /// <summary>
        /// Whether the group was last told to be visible. It starts as false, so a first OnToggle
        /// that wants the group hidden changes nothing.
        /// </summary>
        private bool _lastValue;

        /// <summary>
        /// The disabled state counts only if _useDisabledState is set. Otherwise a disabled control
        /// that is on still uses _onState.
        /// </summary>
        private bool ShouldShow(bool isOn, bool isDisabled) => isDisabled && _useDisabledState ? _disabledState : isOn ? _onState : _offState;

        [NotYetUsed("For controls that appear without an animation.")]
        public void Init(bool inIsOn, bool inIsDisabled)
        {
            // Stored even without a group, so that OnToggle compares with the right value later.
            _lastValue = ShouldShow(inIsOn, inIsDisabled);
            if (!_canvasGroup.Exists())
                return;
            _canvasGroup.Alpha = _lastValue ? 1 : 0;
            _canvasGroup.SceneObject.SetActive(_lastValue);
        }

        public void OnToggle(bool inIsOn, bool inIsDisabled)
        {
            // Compares visibility, not the control's state. Going from on to disabled starts no
            // fade if the group is visible in both.
            if (ShouldShow(inIsOn, inIsDisabled) == _lastValue)
                return;
            _lastValue = !_lastValue;
            if (_canvasGroup.OrNull() is not { } group)
                return;
            // Stops a fade-out that is still running. Its OnComplete would otherwise deactivate a
            // group that has just been shown again.
            Tweens.Kill(this);
            if (_lastValue)
            {
                // Set before the group becomes active, so it doesn't flash at its old alpha. When
                // hiding, the order is reversed: the object is deactivated only after the fade, or
                // the fade wouldn't be seen.
                group.Alpha = 0;
                group.SceneObject.SetActive(true);
                group.TweenAlpha(1, Seconds).WithId(this);
            }
            else
                group.TweenAlpha(0, Seconds).WithId(this).OnComplete(() => group.SceneObject.SetActive(false));
        }
    }

    /// <summary>An image or shape with a colour for each state, and different sprites for "on" and "off".</summary>
    [Authored]
    public class ToggleGraphic
    {
        [Authored] private Graphic? _graphic;
        [Authored] private Color _colorOn = Color.White;
        [Authored] private Color _colorOff = Color.White;
        [Authored] private Color _colorDisabled = Color.White;

        // If both are the same, the graphic keeps its own sprite.
        [Authored] private Sprite? _spriteOn;
        [Authored] private Sprite? _spriteOff;

        /// <summary>
        /// Both flags start as false, which means off and enabled. A first OnToggle with these
        /// values does nothing. KxTamselSlider passes "on", so its first call does take effect.
        /// </summary>
        private bool _lastIsOnValue;
        private bool _lastIsDisabledValue;

        [NotYetUsed("For controls that appear without an animation.")]
        public void Init(bool inIsOn, bool inIsDisabled)
        {
            _lastIsOnValue = inIsOn;
            _lastIsDisabledValue = inIsDisabled;
            if (!_graphic.Exists())
                return;
            ShowSprite();
            _graphic.Color = WantedColor;
        }

        public void OnToggle(bool inIsOn, bool inIsDisabled)
        {
            if (_lastIsOnValue == inIsOn && _lastIsDisabledValue == inIsDisabled)
                return;
            // Must be stored before the colour and sprite are set, since WantedColor and
            // ShowSprite read these flags and not the arguments.
            _lastIsOnValue = inIsOn;
            _lastIsDisabledValue = inIsDisabled;
            if (!_graphic.Exists())
                return;
            Tweens.Kill(this);
            _graphic.TweenColor(WantedColor, Seconds).WithId(this);
            ShowSprite();
        }

        /// <summary>
        /// Disabled comes before on and off: a disabled control gets _colorDisabled either way.
        /// </summary>
        private Color WantedColor => _lastIsDisabledValue ? _colorDisabled : _lastIsOnValue ? _colorOn : _colorOff;

        /// <summary>
        /// The sprite changes at once while the colour fades. There is no sprite for "disabled", so
        /// a disabled control shows the one for on or off.
        /// </summary>
        private void ShowSprite()
        {
            // This also covers two empty fields. If only _spriteOn is set, switching off sets the
            // graphic's sprite to null.
            if (ReferenceEquals(_spriteOn, _spriteOff))
                return;
            var sprite = (_lastIsOnValue ? _spriteOn : _spriteOff).OrNull();
            // Other kinds of graphic only get the colour.
            if (_graphic.OrNull() is Picture image)
                image.Sprite = sprite;
            else if (_graphic.OrNull() is Shape rectangle)
                rectangle.Sprite = sprite;
        }
    }

    /// <summary>An effect that is visible while the control is on or, if inverted, while it is off.</summary>
    [Authored]
    public class ToggleUIEffect
    {
        [Authored] private GraphicEffect? _effect;
        [Authored] private bool _invert;

        /// <summary>
        /// The control's state, before _invert is applied. It isn't whether the effect is visible.
        /// </summary>
        private bool _lastValue;

        [NotYetUsed("For controls that appear without an animation.")]
        public void Init(bool inIsOn)
        {
            if (_effect.Exists())
                _effect.Factor = inIsOn != _invert ? 1 : 0;
        }

        public void OnToggle(bool inIsOn)
        {
            if (inIsOn == _lastValue)
                return;
            _lastValue = inIsOn;
            if (!_effect.Exists())
                return;
            Tweens.Kill(this);
            // An inverted effect is shown when the control is off: false differs from true, so the
            // factor goes to 1.
            bool shown = inIsOn != _invert;
            // Showing starts from 0 each time, while hiding starts from whatever factor the effect
            // has now.
            if (shown)
                _effect.Factor = 0;
            Tweens.To(_effect, static e => e.Factor, static (e, factor) => e.Factor = factor, shown ? 1 : 0, Seconds).WithId(this);
        }
    }

    /// <summary>Makes the corners of a shape wobble, from <see cref="StartMovement"/> until <see cref="EndMovement"/>.</summary>
    [Authored]
    [NotYetUsed("For controls whose corners wobble.")]
    public class CornerNoise
    {
        private const float TransitionSeconds = 0.15f;

        // The direction to the inside, for each corner.
        private static readonly Vector2[] _inward = [new(1, -1), new(-1, -1), new(-1, 1), new(1, 1)];

        [Authored] private Shape? _rectangle;
        [Authored] private Vector2 _moveScale = new(5);
        [Authored] private float _speedScale = 1;
        /// <summary>
        /// If set, the noise is added to the corner's original value. If not, the corner moves
        /// towards the noise offset alone, measured from zero.
        /// </summary>
        [Authored] private bool _fromStartOffset;
        [Authored] private bool _outward;

        private readonly Vector2[] _originalCorners = new Vector2[4];
        /// <summary>
        /// How far the corners are blended from their original values (0) to the noisy ones (1).
        /// The distance itself comes from _moveScale.
        /// </summary>
        private float _currentMoveScale;
        /// <summary>
        /// Lets Update go idle once the movement has ended. StartMovement sets it again.
        /// </summary>
        private bool _doUpdate = true;

        /// <summary>
        /// Must run before the first Update. Until then _originalCorners holds zeros, and Update
        /// would write these into the shape.
        /// </summary>
        public void Init()
        {
            _rectangle.OrNull()?.Corners.CopyTo(_originalCorners, 0);
            _currentMoveScale = 0;
        }

        public void StartMovement()
        {
            MoveTo(1);
            _doUpdate = true;
        }

        public void EndMovement() => MoveTo(0);

        /// <summary>
        /// Continues from the present blend. Ending at 0.4 goes from 0.4 to 0, in the full
        /// transition time.
        /// </summary>
        private void MoveTo(float scale)
        {
            Tweens.Kill(this);
            // Not 0: that would end the updates.
            if (scale > 0 && _currentMoveScale == 0)
                _currentMoveScale = 0.01f;
            Tweens.Run(_currentMoveScale, scale, TransitionSeconds, now => _currentMoveScale = now).WithId(this);
        }

        /// <summary>The control must call this in each frame.</summary>
        public void Update()
        {
            if (!_doUpdate || !_rectangle.Exists())
                return;
            float time = Clock.Wrap(Clock.RealTime);
            for (int i = 0; i < 4; i++)
            {
                var start = _originalCorners[i];
                // The index i keeps corners with equal coordinates from getting the same noise.
                float noise = Noise.At(start.X + i + time, start.Y + i + time * _speedScale);
                // For corner 0 with a _moveScale of (5, 5) and noise of 0.5, the offset is (2.5,
                // -2.5), or (-2.5, 2.5) if _outward is set. With _fromStartOffset and a blend of
                // 0.5, the corner then moves by half of that.
                var corner = (_outward ? -_inward[i] : _inward[i]) * _moveScale * noise + (_fromStartOffset ? start : Vector2.Zero);
                _rectangle.Corners[i] = Vector2.Lerp(start, corner, Maths.Clamp01(_currentMoveScale));
            }
            _rectangle.Rebuild();
            // Checked only after drawing. The last pass thus runs with a blend of 0 and puts the
            // corners back exactly before the updates stop.
            _doUpdate = _currentMoveScale != 0;
        }
    }
}
