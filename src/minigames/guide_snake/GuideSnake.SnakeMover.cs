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

        /// <summary>Moves this part of the snake along its way.</summary>
        public void Move(List<Vector2> turningPoints, float way)
        {
            while (true)
            {
                var rest = turningPoints[_movePositionIndex] - Place.AnchoredPosition;
                float length = rest.Length();
                if (length > way || _movePositionIndex == turningPoints.Count - 1)
                {
                    Place.AnchoredPosition += rest * (way / length);
                    return;
                }
                Place.AnchoredPosition = turningPoints[_movePositionIndex++];
                way -= length;
            }
        }
    }
}
