/*
 * On start, spreads Count copies of one object over a disc around this one, each turned its own
 * way and tinted by its number.
 */
using System.Numerics;

/// <summary>Fills the motion gallery with copies of one stroller.</summary>
public sealed class GalleryCrowd : Behaviour
{
    public SceneObject Stroller;
    public int Count = 30;
    public float Radius = 12;

    protected override void OnStart()
    {
        for (int i = 0; i < Count; i++)
        {
            // Spread evenly by the golden angle, whatever the count.
            float away = Radius * MathF.Sqrt((i + 0.5f) / Count), turn = i * 2.39996f;
            var place = Transform.Position + new Vector3(away * MathF.Cos(turn), 0.1f, away * MathF.Sin(turn));
            var one = Stroller.Copy(place, Rotations.FromAngles(0, turn * Maths.ToDegrees, 0), active: true);
            Tint(one, (float)i / Count);
        }
    }

    private static void Tint(SceneObject creature, float share)
    {
        // With 30 copies, number 15 has the share 0.5: hue 0.5 and saturation 0.35 + 0.3 * 0.5 =
        // 0.5. OwnMaterial keeps the tint off the other copies.
        foreach (var visual in creature.GetAllInChildren<SkinVisual>())
        {
            if (visual.Material.OrNull()?.Has("_ColorID1HSV") == true)
                visual.OwnMaterial()!.SetVector("_ColorID1HSV", new Vector4(share, 0.35f + 0.3f * (share * 7 % 1), 0.95f, 1));
        }
    }
}
