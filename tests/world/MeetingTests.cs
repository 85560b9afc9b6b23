/*
 * Checks what players see of each other: walking, places of arrival, online notices, looks and
 * sitting. The client plays one player, and Visitor brings in a guest, whom the client shows as
 * the actor that Other("Friend") returns. Moves and looks are sent as the guest, and the outcome
 * is read from the client's actors or, through OnServer, as the server has it. Journeys to a
 * friend are checked in stages, since the player cannot move until the arrival is over.
 */
namespace Tamsel.World.Tests;

/// <summary>How players see each other.</summary>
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

        // A frame lasts 0.02 seconds, but the guest reports only every 0.22. Each report is 3.4 *
        // 0.22 = 0.748 further on, and the client has to fill the eleven frames between.
        const float speed = 3.4f, interval = 0.22f;
        var places = new List<Vector3>();
        // Starting with a full interval sends the first step in the first frame.
        float since = interval, walked = 0;
        for (int frame = 0; frame < 150; frame++)
        {
            if ((since += 0.02f) >= interval)
            {
                // Subtracting keeps the remainder, 0.24 - 0.22 = 0.02 the first time, so the
                // reports don't fall behind the speed. Setting it to zero would stretch the
                // intervals.
                since -= interval;
                Move(guest, start + Vector3.UnitX * (walked += speed * interval), 90);
            }
            Frames();
            places.Add(friend.BodyTransform.Transform.Position);
        }
        // Neighbouring frames give one speed each, 149 from 150 places. The first 40 are dropped
        // because the friend is still getting under way.
        var speeds = places.Zip(places.Skip(1), (a, b) => (b.X - a.X) / 0.02f).Skip(40).ToList();
        Assert.InRange(speeds.Average(), speed * 0.95f, speed * 1.05f);
        // The average would also accept a friend who jumps and stands still by turns. So every
        // single frame has to lie between 2.38 and 4.42.
        Assert.All(speeds, at => Assert.InRange(at, speed * 0.7f, speed * 1.3f));
        Assert.Equal(90, friend.OffsetTransform.Transform.Angles.Y, 1f);
        Assert.InRange(friend.BodyAnimator!.GetFloat("Pace"), 1, 2 * speed);
    }

    [Fact]
    public void Nobody_arrives_where_somebody_stands()
    {
        Arrive();
        var guest = Visitor();
        Assert.InRange(DistanceTo(Other("Friend")), 0.75f, 1.5f);

        var gate = Objects.All<WorldMapLocation>().Find(place => place.uniqueMapId == "island_gate_arrival")!.Transform.Position;
        var rooms = RoomManager.instance!;
        rooms.TeleportToLevel(LevelDefDefines.MARKETPORT, true, false, null);
        UntilIn(LevelDefDefines.MARKETPORT);
        // While the player is away, the guest takes the exact spot where the gate lets people out.
        // Without stepping aside, the player would return into them.
        Move(guest, gate, 0);
        rooms.TeleportToLevel(Island, true, false, new() { level = Island, uniqueMapId = "island_gate_arrival" });
        UntilIn(Island);
        var friend = Other("Friend");
        Assert.InRange(DistanceTo(friend), 0.75f, 1.5f);
        // Friends who come through a gate together both step aside, each to their own side.
        bool isLeft = Avatar_Local.instance!.Transform.Position.X < friend.Transform.Position.X;
        // The smaller UUID in ordinal order stands at the smaller X. Two clients that compare the
        // same pair get opposite sides without asking each other.
        Assert.Equal(string.CompareOrdinal(UserManager.Me!.UUID, friend.User!.UUID) < 0, isLeft);

        static float DistanceTo(Avatar_Network other) => Vector3.Distance(Avatar_Local.instance!.Transform.Position, other.Transform.Position);
    }

    [Fact]
    public void Guests_who_come_over_from_the_sea_stand_on_land_where_their_friend_sees_them()
    {
        Arrive();
        var friend = Visitor();
        var other = Other("Friend");
        var me = Avatar_Local.instance!;
        me.Teleport(new Vector3(0, 0.2f, -45), Quaternion.Identity);
        Run(3);
        // Makes sure that the journey starts in the water, or the later check that swimming has
        // ended would prove nothing.
        Assert.True(me.MoverSwimming);
        RelationshipManager.GoToPlayer(other.User!.UUID);
        Until(() => Vector3.Distance(me.Transform.Position, other.Transform.Position) < 2, 30, "the friend");
        Run(5);
        Assert.False(me.MoverSwimming);
        // Others see the player where the server has them, so place and rotation there must agree
        // with the client's.
        var seen = OnServer(static player => player.Place);
        Assert.Equal(0, Vector3.Distance(me.Transform.Position, seen.Position), 0.1f);
        Assert.Equal(0, Rotations.Angle(me.Transform.Rotation, seen.Rotation), 2f);
    }

    /// <param name="isThere">Whether the friend is online already when the player follows them.</param>
    /// <param name="times">How often the player is told that they come.</param>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_favourite_friend_is_announced_once_however_often_they_lose_the_connection(bool isThere, int times)
    {
        Arrive();
        string friend = (string)Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend)).Answer["uuid"]!;
        var guest = isThere ? Visitor() : null;
        if (isThere)
            Other("Friend");
        RelationshipManager.FollowUser(friend);
        Until(() => RelationshipManager.UserIsFollowed(friend));
        RelationshipManager.FavoriteUser(friend);
        Until(() => RelationshipManager.GetFollow(friend) is { isFavorite: true });
        // If isThere is false, the friend comes, goes and comes again after this count, which must
        // give one notice and not two. If it is true, they only go and come back, which must give
        // none.
        int before = Told();
        (guest ?? Visitor()).Dispose();
        Run(3);
        Visitor();
        Run(3);
        Assert.Equal(times, Told() - before);

        // The localized string may have more in front than the notice shows, so the notice's text
        // only has to be its end.
        int Told() => NotificationManager.instance!.loggedNotifications.Count(note => note.userInfo?.UUID == friend
            && LocalizationChartData.GetString(LocalizationDefDefines.NOTIFICATION_FRIENDONLINE).EndsWith(note.messageText!));
    }

    [Fact]
    public void Players_come_and_go_and_a_broken_one_stops_nobody()
    {
        Arrive();
        var me = UserManager.Me!;
        var guest = Visitor();
        var friend = Other("Friend");
        Assert.Same(friend, WorldObjectManager.GetByUserUUID(friend.User!.UUID));
        Assert.Null(WorldObjectManager.GetByUserUUID(me.UUID));

        // A creature with a damaged look is reported as an error. Later ones still appear.
        Hear("oi", "broken", "852", "someone", "0", "0", "-4", "2", "-17", "0", "0", "0", "1", "0", "no look", "Broken", "0");
        ExpectErrors("broken");
        Assert.Null(WorldObjectManager.GetByObjectId("broken"));
        Hear("oi", "plain", "852", "somebody", "0", "0", "-4", "2", "-17", "0", "0", "0", "1", "0", """{"actorClassDefID":"1929"}""", "Plain", "0");
        Other("Plain");

        // The server can also move the player's own creature.
        Hear("ou", Avatar_Local.instance!.Id, "Move", "0", "-2", "3", "-8", "0", "0", "0", "1", "None");
        // No frame runs in between, so the message must take effect while it is handled.
        Assert.Equal(new Vector3(-2, 3, -8), Avatar_Local.instance.Transform.Position);

        guest.Dispose();
        Until(() => !friend.Exists());
        // The actor is gone, but the reference kept from before still supplies the UUID for this
        // question.
        Assert.Null(WorldObjectManager.GetByUserUUID(friend.User.UUID));
    }

    [Fact]
    public void A_new_look_is_seen_by_the_others_at_once()
    {
        Arrive();
        var guest = Visitor();
        var friend = Other("Friend");
        var look = friend.Info!.Clone<ActorInfo>();
        look.BodyColor1HSV = new HSVColor(0.6f, 0.5f, 1);
        string item = "";
        // The command names the item that holds the look, so the friend's present one is read from
        // their account.
        OnServer(() => item = Part<Accounts>().ByUuid(friend.User!.UUID)!.Look!);
        guest.Send(XtCmd.AvatarLookCustomize, item, "Sky", "2", FieldJson.Write(look));
        // New Info only means that the look is known. The wait for Built makes sure that the actor
        // has been put together as well.
        Until(() => friend.Info!.BodyColor1HSV == look.BodyColor1HSV && friend.BuildState == ActorBuildState.Built, what: "the new look");
    }

    /// <summary>
    /// Builds a message from its fields, with -1 after the command, and hands it straight to the
    /// router, so no server has to send it.
    /// </summary>
    private static void Hear(string command, params string[] fields) =>
        MessageRouter.OnServerMessage(new XtReader([command, "-1", .. fields], XtReader.FirstField));

    [Fact]
    public void Guests_of_somebody_who_glides_arrive_on_the_ground()
    {
        Arrive();
        var friend = Visitor();
        var other = Other("Friend");
        Move(friend, other.Transform.Position + Vector3.UnitY * 8, 0);
        Run(2);
        var me = Avatar_Local.instance!;
        RelationshipManager.GoToPlayer(other.User!.UUID);
        Until(() => me.IsTransitionArriving, 30, "the arrival");
        Run(0.5f);
        // The height is taken while the player is still held in place. If they had arrived in the
        // air, they would fall once released, and the second reading would differ.
        float height = me.Transform.Position.Y;
        Until(() => !me.MoverDontAllowMovement);
        Run(1);
        Assert.Equal(height, me.Transform.Position.Y, 0.1f);
    }

    [Fact]
    public void Guests_of_somebody_who_sits_on_a_bench_stand_on_the_ground()
    {
        Arrive();
        var friend = Visitor();
        var other = Other("Friend");
        var seat = Objects.Find("Bench")!.Find("Left")!.Transform;
        Move(friend, seat.Position, seat.Angles.Y, ActorActionType.Sit_Loop);
        Run(2);
        // So long a way in one step can end a little beside the bench.
        other.Teleport(seat.Position, seat.Rotation);
        var me = Avatar_Local.instance!;
        RelationshipManager.GoToPlayer(other.User!.UUID);
        Until(() => me.IsTransitionArriving, 30, "the arrival");
        Run(0.5f);
        Assert.InRange(Vector3.Distance(me.Transform.Position, other.Transform.Position), 0.75f, 2);
        // Arriving at the height of the seat would give a difference near 0, so the lower bound of
        // 0.4 shows that the guest stands below it.
        Assert.InRange(other.Transform.Position.Y - me.Transform.Position.Y, 0.4f, 1.2f);
    }

    [Fact]
    public void Guests_who_sit_down_during_their_arrival_are_seen_sitting()
    {
        Arrive();
        Visitor();
        var me = Avatar_Local.instance!;
        RelationshipManager.GoToPlayer(Other("Friend").User!.UUID);
        Until(() => me.IsTransitionArriving, 30, "the arrival");
        Run(0.5f);
        // The command comes while the arrival still blocks movement. Its end must not take the
        // sitting back, neither on the client nor on the server.
        ChatUtils.Action("/sit");
        Until(() => !me.MoverDontAllowMovement);
        Run(1);
        Assert.Equal((ActorActionType.Sit_Loop, ActorActionType.Sit_Loop), (me.LoopedAction, OnServer(static player => player.Pastime.Action)));
    }

    [Fact]
    public void Whoever_goes_to_a_friend_twice_still_stands_beside_them()
    {
        Arrive();
        Visitor();
        var friend = Other("Friend");
        var player = Avatar_Local.instance!;
        for (int i = 0; i < 2; i++)
        {
            // The second time the player already stands beside the friend and has hardly any way
            // to go. The server must still agree with the client to within 0.1.
            player.TeleportBeside(friend.Transform, friend.User!.UUID);
            Run(2);
            Assert.InRange(Vector3.Distance(player.Transform.Position, OnServer(static one => one.Place.Position)), 0, 0.1f);
        }
    }
}
