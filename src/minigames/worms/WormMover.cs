public partial class Worms
{
    /// <summary>A worm that crawls about and turns at the edges.</summary>
    public class WormMover : BehaviourBase
    {
        private const float PaleAlpha = 0.25f;

        private Worms _wormsGame = null!;
        private Picture _image = null!;
        private Vector2 _position, _moveDir;
        private float _moveSpeed, _currentPulseTime;
        private bool _pulseIn;

        public bool IsTarget { get; private set; }

        internal void Init(Worms game, Vector3 place, bool isTarget, float speed)
        {
            (_wormsGame, IsTarget, _moveSpeed, _image) = (game, isTarget, speed, Get<Picture>()!);
            _position = new Vector2(place.X, place.Y);
            // The one to find crawls at any slant, always towards the middle at first.
            _moveDir = isTarget
                ? new Vector2(place.X < 0 ? 1 : -1, place.Y > 0 ? -Rng.Value : Rng.Value)
                : new Vector2(Rng.Value > 0.5f ? 1 : -1, Rng.Value > 0.5f ? 1 : -1);
            Show();
        }

        /// <summary>One step. The game calls it while it is played.</summary>
        public void WormUpdate()
        {
            float step = _moveSpeed / 60;
            _position += _moveDir * step;
            if (MathF.Abs(_position.X) > _wormsGame.targetMoveDistnceMaxX)
                (_moveDir.X, _position.X) = (-MathF.Sign(_position.X), _position.X - MathF.Sign(_position.X) * step);
            if (MathF.Abs(_position.Y) > _wormsGame.targetMoveDistnceMaxY)
                (_moveDir.Y, _position.Y) = (-_moveDir.Y, _position.Y - _moveDir.Y * step);
            Show();
            if (!IsTarget)
                return;
            _currentPulseTime -= GameSteps.Seconds;
            float way = Maths.Clamp01(_currentPulseTime);
            Fade(float.Lerp(PaleAlpha, 1, _pulseIn ? way : 1 - way));
            if (_currentPulseTime <= 0)
                (_currentPulseTime, _pulseIn) = (1, !_pulseIn);
        }

        /// <summary>Places the worm. Its picture looks to the left.</summary>
        private void Show()
        {
            Transform.LocalPosition = new Vector3(_position, 0);
            Transform.LocalScale = new Vector3(_moveDir.X < 0 ? 1 : -1, 1, 1);
        }

        internal void Fade(float alpha) => _image.Color = new Color(1, 1, 1, alpha);

        /// <summary>Whether the worm's body is at one of eight points around a point of the field. Beside a bent body, there is none.</summary>
        internal bool Touches(Vector2 point, float range)
        {
            for (int i = 0; i < 8; i++)
            {
                var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 8);
                if (_image.IsSolidAt(SceneObject.Parent!.Transform.ToWorld(new Vector3(point + new Vector2(-sine, cosine) * range, 0))))
                    return true;
            }
            return false;
        }
    }
}
