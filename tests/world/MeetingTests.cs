namespace Tamsel.World.Tests;

/// <summary>What players see of each other.</summary>
public class MeetingTests : WorldTest
{
    [Fact]
    public void Others_walk_evenly_and_face_their_way()
    {
        Arrive();
        var guest = Visitor();
        var start = new Vector3(-4, 1.5f, -17.5f);
        Move(guest, start, 90);
        var friend = Other("Friend");
        Run(2);

        const float speed = 3.4f, interval = 0.22f;
        var places = new List<Vector3>();
        float since = interval, walked = 0;
        for (int frame = 0; frame < 150; frame++)
        {
            if ((since += 0.02f) >= interval)
            {
                since -= interval;
                Move(guest, start + Vector3.UnitX * (walked += speed * interval), 90);
            }
            Frames();
            places.Add(friend.BodyTransform.Transform.Position);
        }
        var speeds = places.Zip(places.Skip(1), (a, b) => (b.X - a.X) / 0.02f).Skip(40).ToList();
        Assert.InRange(speeds.Average(), speed * 0.95f, speed * 1.05f);
        Assert.All(speeds, at => Assert.InRange(at, speed * 0.7f, speed * 1.3f));
        Assert.Equal(90, friend.OffsetTransform.Transform.Angles.Y, 1f);
        Assert.InRange(friend.BodyAnimator!.GetFloat("Pace"), 1, 2 * speed);
    }
}
