public partial class CatchTheFish
{
    /// <summary>A fish that leaps from one place of the pond to another.</summary>
    public class Fish : BehaviourBase
    {
        private const float SteepAngle = 45, QuarterTurn = 90, GlassScale = 0.5f, GlassSpread = 14;

        /// <summary>Where a filled picture begins: at the tail, or at the head.</summary>
        private const int Tail = 0, Head = 1;

        private CatchTheFish _game = null!;
        private LocatorInfo _myLocatorInfo = null!;
        private Picture _image = null!;
        private Vector3 _caughtPosition, _slot;
        private float _inAirTime, _caughtTime, _startAngle, _endAngle;
        private bool _caught;

        public bool IsRare { get; private set; }

        /// <summary>True while the fish flies high enough.</summary>
        public bool CanCatch => SceneObject.Active && !_caught
            && _inAirTime >= _game.launchLandTime && _inAirTime < _game.fishInAirTime - _game.launchLandTime;

        /// <summary>1 for fish that leap to the right, -1 for the others. Pictures of fish look to the right.</summary>
        private float Side => _myLocatorInfo.spawnLand.LocalPosition.X >= _myLocatorInfo.spawnLaunch.LocalPosition.X ? 1 : -1;

        internal void Init(CatchTheFish game, LocatorInfo place, bool isRare)
        {
            (_game, _myLocatorInfo, IsRare, _image) = (game, place, isRare, Get<Picture>()!);
            SceneObject.SetActive(false);
        }

        /// <summary>Lets the fish leap, even if it has been caught before.</summary>
        public void LaunchFish()
        {
            (_caught, _inAirTime, _caughtTime) = (false, 0, 0);
            SceneObject.SetParent(_game._fish.Parent);
            Transform.LocalScale = new Vector3(Side, 1, 1);
            SceneObject.SetActive(true);
            MoveFish(0);
        }

        /// <summary>One step of the flight, either to the water or to the glass.</summary>
        public void MoveFish(float seconds)
        {
            if (_caught)
            {
                _caughtTime += seconds;
                float done = Maths.Clamp01(_caughtTime / _game.caughtTime);
                Transform.LocalPosition = Vector3.Lerp(_caughtPosition, _slot, done);
                float angle = float.Lerp(_startAngle, _endAngle, done);
                Transform.LocalAngles = new Vector3(0, 0, angle);
                // Fish swim in any direction, but never on their backs.
                Transform.LocalScale = new Vector3(Side, MathF.Cos(angle * Maths.ToRadians) < 0 ? -1 : 1, 1) * float.Lerp(1, GlassScale, done);
                return;
            }
            _inAirTime += seconds;
            float way = Maths.Clamp01(_inAirTime / _game.fishInAirTime), height = 4 * way * (1 - way) * _game.leapHeight;
            Transform.LocalPosition = Vector3.Lerp(_myLocatorInfo.spawnLaunch.LocalPosition, _myLocatorInfo.spawnLand.LocalPosition, way)
                + new Vector3(0, height, 0);
            Transform.LocalAngles = new Vector3(0, 0, Side * (SteepAngle - way * QuarterTurn));
            // The head comes out of the water first, and it is the first to be under water again.
            float left = _game.fishInAirTime - _inAirTime;
            _image.FillOrigin = left > _game.launchLandTime ? Head : Tail;
            _image.FillAmount = MathF.Min(_inAirTime, left) / _game.launchLandTime;
            if (left <= 0)
                SceneObject.SetActive(false);
        }

        /// <summary>Sends the fish to its place in the glass.</summary>
        internal void Caught(SceneObject glass)
        {
            SceneObject.SetParent(glass);
            (_caught, _caughtPosition, _startAngle, _image.FillAmount) = (true, Transform.LocalPosition, Transform.LocalAngles.Z, 1);
            _endAngle = Rng.Range(0f, 360f);
            var spread = new Vector3(Rng.Range(-GlassSpread, GlassSpread), Rng.Range(-GlassSpread, GlassSpread), 0);
            _slot = _myLocatorInfo.catchLand.LocalPosition + spread;
        }

        internal bool Touches(Vector2 point) =>
            Vector2.Distance(point, new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y)) <= _game.tapRange;
    }
}
