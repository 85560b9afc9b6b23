public abstract partial class ParlorGameBase
{
    /// <summary>A piece that grows to its full size when the board is rolled out.</summary>
    [Authored]
    public class GamePieceSpawner
    {
        public Transform gamePiece;
        public float spawnDelay;
        public float spawnTime = 0.5f;

        /// <summary>Raised when the piece begins to grow.</summary>
        public WiredEvent OnLoaded = new();

        private Vector3 _baseScale;

        public IEnumerator Spawn(float inRollOutGameBoardDelay)
        {
            if (_baseScale == Vector3.Zero)
                _baseScale = gamePiece.LocalScale;
            gamePiece.LocalScale = Vector3.Zero;
            yield return Wait.Seconds(inRollOutGameBoardDelay + spawnDelay);
            OnLoaded.Invoke();
            for (float left = spawnTime; left > 0; left -= Clock.DeltaTime)
            {
                gamePiece.LocalScale = _baseScale * (1 - Maths.Clamp01(left / spawnTime));
                yield return null;
            }
            gamePiece.LocalScale = _baseScale;
        }

        /// <param name="share">0 for nothing, 1 for the full size.</param>
        internal void SetSize(float share)
        {
            // A piece that has never grown has its full size.
            if (_baseScale != Vector3.Zero)
                gamePiece.LocalScale = _baseScale * share;
        }
    }
}
