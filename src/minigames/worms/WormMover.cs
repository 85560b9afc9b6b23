public partial class Worms
{
    /// <summary>A worm that crawls about and turns at the edges.</summary>
    public class WormMover : BehaviourBase
    {
        private const float PaleAlpha = 0.25f, FoundScale = 1.8f;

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
            _moveDir = new Vector2(Rng.Value > 0.5f ? 1 : -1, !isTarget ? (Rng.Value > 0.5f ? 1 : -1) : place.Y > 0 ? -Rng.Value : Rng.Value);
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

        internal void ShowFound()
        {
            Fade(1);
            SceneObject.MoveLast();
            Transform.TweenScale(Transform.LocalScale * FoundScale, 0.3f);
        }

        /// <summary>Whether a point is on the worm's body, which is as long as its picture and round at both ends.</summary>
        internal bool Touches(Vector2 point, float range)
        {
            var size = ((Rect)Transform).Size;
            float radius = size.Y / 2, half = size.X / 2 - radius;
            var way = point - _position;
            return new Vector2(way.X - Math.Clamp(way.X, -half, half), way.Y).Length() <= radius + range;
        }
    }
}
