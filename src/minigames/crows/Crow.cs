public partial class ScareTheCrows
{
    /// <summary>A crow. It flies to a plant, pecks until that is eaten, and goes on to the next one.</summary>
    public class Crow : BehaviourBase
    {
        /// <summary>
        /// PECKING_UP must stay the default value, because a crow that starts on its plant never
        /// has its state set.
        /// </summary>
        public enum EState { PECKING_UP = 0, PECKING_DOWN = 1, MOVING = 2, FLEEING = 3 }

        /// <summary>
        /// The direction is fixed when a flight begins, so this distance must be wide enough that
        /// no single step jumps across it.
        /// </summary>
        private const float LandingDistance = 10, HeightOutside = 500;

        private ScareTheCrows _game = null!;
        private Picture _crowImage = null!;
        private Vector3 _endPosition, _moveDir;
        private float _currentStateTimer, _flapTime;
        private int _peckCount;
        private bool _flapUp;

        public EState state { get; private set; }
        public bool IsPecking => state is EState.PECKING_UP or EState.PECKING_DOWN;
        /// <summary>
        /// GetNewCrop has taken this plant out of pickableCrops. Whoever scares the crow must put
        /// it back.
        /// </summary>
        public Transform currentCrop { get; private set; } = null!;

        internal void SetUp(ScareTheCrows game, Transform crop)
        {
            (_game, currentCrop, _crowImage) = (game, crop, Get<Picture>()!);
            // A crow that comes from outside waits this long before it moves, as CrowUpdate does
            // nothing until the timer has run out.
            _currentStateTimer = Rng.Value;
        }

        /// <summary>Lets the crow begin on its plant. It pecks longer than others, because the player has just begun.</summary>
        internal void StandOnCrop()
        {
            Head(fromRight: currentCrop.LocalPosition.X > 0);
            Transform.LocalPosition = _endPosition;
            _currentStateTimer = Rng.Range(_game.peckTimeUp, 2 * _game.peckTimeUp);
            // The upper end is not included: with 2 and 4 as limits, this gives 4 to 9 pecks,
            // where a later landing gives 2 or 3.
            _peckCount = Rng.Range(2 * _game.minPecks, 2 * _game.maxPecks + 2);
        }

        internal void ComeFrom(Vector3 place)
        {
            // The place must be set first, because the side of the plant and the direction of
            // flight are worked out from it.
            Transform.LocalPosition = place;
            FlyToCrop();
        }

        /// <summary>
        /// Clearing the timer lets the crow leave at once, even in the middle of a peck. It stays
        /// in allCrows until it is out of the picture, but the game can be won before that.
        /// </summary>
        internal void Flee()
        {
            (state, _currentStateTimer) = (EState.FLEEING, 0);
            _crowImage.Sprite = _game._crowImage_Fly;
        }

        private void FlyToCrop()
        {
            state = EState.MOVING;
            // A plant to the left is approached from its right side, so the crow doesn't cross it.
            // Head also sets _endPosition, which the next line needs.
            Head(fromRight: currentCrop.LocalPosition.X <= Transform.LocalPosition.X);
            _moveDir = Vector3.Normalize(_endPosition - Transform.LocalPosition);
            _crowImage.Sprite = _game._crowImage_Fly;
        }

        /// <summary>Turns the crow to its plant and finds its place on the near side of it.</summary>
        private void Head(bool fromRight)
        {
            var offset = _game.crowCropOffset;
            Transform.LocalScale = new Vector3(fromRight ? 1 : -1, 1, 1);
            // With an offset of (36, 53), a plant at (100, 0) gives (136, 53) from the right and
            // (64, 53) from the left.
            _endPosition = currentCrop.LocalPosition + new Vector3(fromRight ? offset.X : -offset.X, offset.Y, 0);
        }

        /// <summary>One step. The game calls it while it is played.</summary>
        public void CrowUpdate()
        {
            // Only pecking sets a new time. In flight the timer stays at or below zero, so the
            // crow moves in every step.
            _currentStateTimer -= GameSteps.Seconds;
            if (_currentStateTimer > 0)
                return;
            switch (state)
            {
                case EState.PECKING_UP:
                    Peck(EState.PECKING_DOWN, _game._crowImage_Down, _game.peckTimeDown);
                    break;
                // The count goes down each time the head has been down. From 2, the first peck
                // leaves 1 and the head goes up again; the second leaves 0, and the next case eats
                // the plant.
                case EState.PECKING_DOWN when --_peckCount > 0:
                    Peck(EState.PECKING_UP, _game._crowImage_Up, _game.peckTimeUp);
                    break;
                case EState.PECKING_DOWN:
                    CropAte();
                    break;
                case EState.MOVING:
                    Transform.LocalPosition += _moveDir * _game.crowSpeed * GameSteps.Seconds;
                    Flap();
                    if (Vector3.Distance(Transform.LocalPosition, _endPosition) > LandingDistance)
                        break;
                    Peck(EState.PECKING_UP, _game._crowImage_Up, _game.peckTimeUp);
                    _peckCount = Rng.Range(_game.minPecks, _game.maxPecks);
                    break;
                case EState.FLEEING:
                    Transform.LocalPosition += new Vector3(0, 2 * _game.crowSpeed * GameSteps.Seconds, 0);
                    Flap();
                    if (Transform.LocalPosition.Y < HeightOutside)
                        break;
                    // The crow removes itself while UpdateCrows goes through the list, which works
                    // because that loop runs backwards.
                    _game.allCrows.Remove(this);
                    SceneObject.SetActive(false);
                    break;
            }
        }

        private void Peck(EState next, Sprite picture, float seconds) =>
            (state, _crowImage.Sprite, _currentStateTimer) = (next, picture, seconds);

        private void Flap()
        {
            _flapTime -= GameSteps.Seconds;
            if (_flapTime > 0)
                return;
            _flapTime = _game.flapTime;
            _crowImage.Sprite = _flapUp ? _game._crowImage_Up : _game._crowImage_Fly;
            _flapUp = !_flapUp;
        }

        private void CropAte()
        {
            _game.CropEaten(currentCrop);
            // Other crows may still have plants, but none is free, and GetNewCrop can't choose
            // from an empty list. This also covers the last plant, with which CropEaten has just
            // ended the game.
            if (_game.pickableCrops.Count == 0)
            {
                Flee();
                return;
            }
            currentCrop = _game.GetNewCrop();
            FlyToCrop();
        }
    }
}
