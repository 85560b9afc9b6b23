/// <summary>Shows clips as rows of poses, one round each, so that a movement can be judged at a glance.</summary>
public sealed class PoseSheet : Behaviour
{
    public SceneObject Creature;
    public List<AnimationClip> Clips = [];
    public int Columns = 10;
    public Vector2 Spacing = new(1.15f, 1.25f);

    /// <summary>Faces the camera with 0; 90 shows them from the side.</summary>
    public float Turn = 90;

    protected override void OnStart()
    {
        for (int row = 0; row < Clips.Count; row++)
        {
            for (int column = 0; column < Columns; column++)
            {
                var place = Transform.Position + new Vector3(column * Spacing.X, -row * Spacing.Y, 0);
                var one = Creature.Copy(place, Rotations.FromAngles(0, Turn, 0), active: true);
                Clips[row].Sample(one, Clips[row].Length * column / Columns);
            }
        }
    }
}
