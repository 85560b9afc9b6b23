public partial class GuideSnake
{
    /// <summary>A part of the snake. It follows the way that the head has taken.</summary>
    public class SnakeMover : BehaviourBase
    {
        [Runtime] public Vector3 scale = Vector3.One;

        /// <summary>The turning point to which this part crawls.</summary>
        private int _movePositionIndex = 1;

        public Rect Place => (Rect)Transform;
        public Graphic image => Get<Graphic>()!;

        /// <summary>Where this part crawls to.</summary>
        public Vector2 Direction { get; private set; }

        /// <summary>Moves this part of the snake along its way.</summary>
        /// <returns>Whether it has come round a corner.</returns>
        public bool Move(List<Vector2> turningPoints, float way)
        {
            int before = _movePositionIndex;
            while (true)
            {
                var rest = turningPoints[_movePositionIndex] - Place.AnchoredPosition;
                float length = rest.Length();
                if (length > way || _movePositionIndex == turningPoints.Count - 1)
                {
                    Place.AnchoredPosition += rest * (way / length);
                    Direction = rest;
                    return _movePositionIndex != before;
                }
                Place.AnchoredPosition = turningPoints[_movePositionIndex++];
                way -= length;
            }
        }
    }
}
