/*
 * Walks a character controller over stairs, slopes, ledges, corners and loose bodies and checks
 * where its feet end up and whether it stays grounded. A test builds its scenery first and then
 * calls Enter, which creates the shared walker and lets it settle; Go and Feet need that walker.
 * Go makes one Move per frame, with a constant downward part, and can run a check after each. Some
 * tests call Move directly to see the effect of a single step.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

/// <summary>Tests with a character of radius 0.4 and height 1.6, which climbs steps of 0.3 and slopes of 45 degrees.</summary>
public sealed class ControllerTests : PhysicsTest
{
    private CharacterController _walker = null!;

    private void Enter(Vector3 feet)
    {
        var it = new SceneObject("Walker");
        it.Transform.Position = feet;
        // The middle lies at half the height, so the object's origin is at the feet and Feet can
        // read its position directly.
        _walker = it.Add<CharacterController>(c => (c.Center, c.Radius, c.Height) = (new Vector3(0, 0.8f, 0), 0.4f, 1.6f));
        // Settling pulls the walker down by up to 30 * 20 / 60 = 10 units, so the ground must
        // exist before Enter is called.
        for (int i = 0; i < 30; i++)
            Go(Vector3.Zero, 1);
    }

    /// <summary>Moves the character as the game does: forward at a speed, and down with 20 units per second.</summary>
    private void Go(Vector3 velocity, int frames, float rate = 60, Action<int>? each = null)
    {
        for (int i = 0; i < frames; i++)
        {
            _walker.Move((velocity - new Vector3(0, 20, 0)) / rate);
            // The callback runs between the move and the frame, so it sees the result of this very
            // Move.
            each?.Invoke(i);
            Frames(1, 1 / rate);
        }
    }

    private Vector3 Feet => _walker.Transform.Position;

    private static void Stairs(int steps, float rise, float run, bool asMesh)
    {
        if (!asMesh)
        {
            // Every step is a solid block from height 0 up to its own top. Adding half the length
            // of 40 to X puts its front at 2 + i * run, so the blocks overlap behind each other.
            for (int i = 0; i < steps; i++)
                Box(new Vector3(2 + i * run + 20, (i + 1) * rise / 2, 0), new Vector3(40, (i + 1) * rise, 8));
            return;
        }
        var points = new List<Vector3>();
        var corners = new List<int>();
        // Adds an upright or level rectangle, 8 wide in Z, as two triangles. Faces share no
        // points, so the mesh has seams at all its edges.
        void Face(Vector3 a, Vector3 b)
        {
            int at = points.Count;
            points.AddRange([a with { Z = -4 }, a with { Z = 4 }, b with { Z = 4 }, b with { Z = -4 }]);
            corners.AddRange([at, at + 1, at + 2, at, at + 2, at + 3]);
        }
        for (int i = 0; i < steps; i++)
        {
            float x = 2 + i * run, y = i * rise;
            Face(new Vector3(x, y, 0), new Vector3(x, y + rise, 0));
            // The last tread runs on to x = 60, so the walker has a level place to arrive at.
            Face(new Vector3(x, y + rise, 0), new Vector3(i == steps - 1 ? 60 : x + run, y + rise, 0));
        }
        new SceneObject("Stairs").Add<MeshCollider>(mesh => mesh.Mesh = new Mesh(new MeshData { Positions = [.. points], Indices = [.. corners] }));
    }

    [Theory]
    [InlineData(9, 60, false)]
    [InlineData(20, 60, false)]
    [InlineData(9, 30, true)]
    [InlineData(20, 144, true)]
    [InlineData(0.5f, 240, true)]
    public void ItWalksStairsUpAndDownWithoutEverLeavingTheGround(float speed, int rate, bool asMesh)
    {
        Ground();
        Stairs(8, 0.28f, 0.5f, asMesh);
        Enter(new Vector3(0, 0.1f, 0));
        // Time enough for 8 units. The last riser is at 2 + 7 * 0.5 = 5.5, so the walk ends on the
        // top tread. Cutting off the fraction can cost one frame of travel, which is why the
        // tolerance in X contains speed / rate.
        int frames = (int)(8 / speed * rate);
        float last = Feet.Y;
        Go(new Vector3(speed, 0, 0), frames, rate, _ =>
        {
            Assert.True(_walker.IsGrounded, $"in the air at {Feet} on the way up");
            Assert.True(Feet.Y > last - 0.02f, $"shakes at {Feet}");
            last = Feet.Y;
        });
        Assert.Equal(8, Feet.X, 0.1f + speed / rate);
        Assert.Equal(8 * 0.28f, Feet.Y, 0.03f);
        Go(new Vector3(-speed, 0, 0), frames, rate, _ =>
        {
            Assert.True(_walker.IsGrounded, $"in the air at {Feet} on the way down");
            Assert.True(Feet.Y < last + 0.02f, $"shakes at {Feet}");
            last = Feet.Y;
        });
        // The character's round bottom slides off each edge, so it is a little faster than its own speed.
        Assert.Equal(0, Feet.X, 0.4f + speed / rate);
        Assert.Equal(0, Feet.Y, 0.03f);
    }

    [Theory]
    [InlineData(0.25f, 0.3f, true)]
    [InlineData(0.35f, 0.3f, false)]
    [InlineData(0.8f, 0.85f, true)]
    [InlineData(0.9f, 0.85f, false)]
    [InlineData(0.2f, 0, false)]
    public void ItClimbsWhatIsNoHigherThanAStep(float height, float step, bool climbs)
    {
        Ground();
        Box(new Vector3(5, height / 2, 0), new Vector3(6, height, 6));
        Enter(Vector3.Zero);
        _walker.StepHeight = step;
        // The three speeds cover short and long moves: at 20 a single frame goes a third of a
        // unit. Each walk is about 4 units long and the box begins at x = 2, so a blocked walker
        // ends near 1.6 and a climbing one beyond 3.
        foreach (float speed in new[] { 1, 9, 20 })
        {
            _walker.Transform.Position = Vector3.Zero;
            Go(new Vector3(speed, 0, 0), (int)(4 / speed * 60));
            // The comparisons with > bind tighter than ==, so height and distance must each agree
            // with climbs.
            Assert.True(climbs == Feet.Y > height - 0.02f && climbs == Feet.X > 3, $"at {speed} it ended at {Feet}");
        }
    }

    [Theory]
    [InlineData(20, true)]
    [InlineData(44, true)]
    [InlineData(50, false)]
    [InlineData(75, false)]
    public void ItWalksSlopesUpToItsLimitAndStandsStillOnThem(float degrees, bool climbs)
    {
        float tangent = MathF.Tan(degrees * Maths.ToRadians);
        Ground(height: (x, _) => MathF.Max(0, x) * tangent);
        Enter(new Vector3(-3, 0, 0));
        Go(new Vector3(9, 0, 0), 60);
        Assert.True(climbs == Feet.X > 4, $"{Feet}");
        if (!climbs)
        {
            Assert.InRange(Feet.Y, 0, 0.3f);
            return;
        }
        Assert.True(_walker.IsGrounded);
        var place = Feet;
        Go(Vector3.Zero, 60);
        // Compared without tolerance, because even slow creeping would add up while the player
        // stands still.
        Assert.Equal(place, Feet);
        Assert.Equal(0, _walker.Velocity.Length());
        // Speed 20 sideways with 20 downwards can follow a slope of up to 45 degrees. At 44
        // degrees the ground falls by 19.3 a second, so the steepest case has little to spare.
        Go(new Vector3(-20, 0, 0), 15, 60, _ => Assert.True(_walker.IsGrounded, $"flies down the slope at {Feet}"));
    }

    [Fact]
    public void ItSlidesDownWhatIsTooSteepAndFallsFromLedges()
    {
        // A rise of 2 per unit is a slope of about 63 degrees, beyond the limit. At x = 8 the
        // ground is 16 high, so the walker starts one unit above it.
        Ground(height: (x, _) => MathF.Max(0, x) * 2);
        Enter(Vector3.Zero);
        _walker.Transform.Position = new Vector3(8, 17, 0);
        Go(Vector3.Zero, 120);
        Assert.InRange(Feet.X, -1, 0.2f);
        Assert.Equal(0, Feet.Y, 0.05f);

        Box(new Vector3(-10, 2, 0), new Vector3(4, 4, 4));
        _walker.Transform.Position = new Vector3(-10, 4.1f, 0);
        Go(Vector3.Zero, 2);
        Assert.True(_walker.IsGrounded);
        bool flew = false;
        // The walker is grounded at the start and again after landing, so one moment in the air
        // has to be remembered.
        Go(new Vector3(9, 0, 0), 30, 60, _ => flew |= !_walker.IsGrounded);
        Assert.True(flew && Feet.Y < 0.1f);
    }

    [Fact]
    public void ACeilingStopsAJumpAndLowPassagesStayOpenOnlyToTheirHeight()
    {
        Ground();
        Box(new Vector3(0, 2.6f, 0), new Vector3(4, 1, 4));
        Box(new Vector3(10, 2, 0), new Vector3(4, 1, 4));
        Enter(Vector3.Zero);
        _walker.Move(new Vector3(0, 3, 0));
        // The underside of the box is at 2.6 - 0.5 = 2.1, and the character is 1.6 high.
        Assert.Equal(2.1f - 1.6f, Feet.Y, 0.03f);
        Assert.False(_walker.IsGrounded);
        Go(Vector3.Zero, 5);
        Go(new Vector3(9, 0, 0), 120);
        // The character's round top fits a little way under the edge.
        Assert.Equal(7.72f, Feet.X, 0.02f);
        Assert.Equal(0, Feet.Y, 0.03f);
    }

    [Theory]
    [InlineData(102)]
    [InlineData(90)]
    [InlineData(40)]
    [InlineData(15)]
    [InlineData(4)]
    public void CornersAndWedgesHoldItStill(float opening)
    {
        Ground();
        float half = opening / 2 * Maths.ToRadians;
        foreach (int side in new[] { -1, 1 })
        {
            // Two walls that meet at x = 6 and open towards the walker.
            var way = new Vector3(-MathF.Cos(half), 0, side * MathF.Sin(half));
            var outwards = new Vector3(MathF.Sin(half), 0, side * MathF.Cos(half));
            // Half the thickness of 0.2 moves the box outwards, so that its inner face, not its
            // middle, runs through the corner.
            Box(new Vector3(6, 1.5f, 0) + way * 10 + outwards * 0.1f, new Vector3(20, 3, 0.2f),
                new Vector3(0, MathF.Atan2(-way.Z, way.X) * Maths.ToDegrees, 0));
        }
        // A circle of radius r touches both walls when its middle is r / sin(half) from the
        // corner. Taking 0.6 instead of 0.4, and one unit more, starts the walker clear of them.
        // An opening of 40 degrees gives a start at x = 3.25.
        Enter(new Vector3(5 - 0.6f / MathF.Sin(half), 0, 0));
        for (int i = 0; i < 8; i++)
        {
            // Walks into the corner from many directions, slightly beside its middle.
            float angle = (i - 3.5f) * 8 * Maths.ToRadians;
            // The first 60 frames bring it into the corner. Only after them is it held to 0.002.
            Go(new Vector3(20 * MathF.Cos(angle), 0, 20 * MathF.Sin(angle)), 60);
            var place = Feet;
            Go(new Vector3(20 * MathF.Cos(angle), 0, 20 * MathF.Sin(angle)), 30, 60, _ =>
                Assert.True(Vector3.Distance(place, Feet) < 0.002f && _walker.IsGrounded, $"shakes between {place} and {Feet}"));
            Assert.True(6 - Feet.X > 0.4f / MathF.Sin(half) - 0.05f, $"squeezed into the wedge: {Feet}");
        }
        Go(new Vector3(-9, 0, 0), 30);
        Assert.True(Feet.X < 6 - 0.4f / MathF.Sin(half) - 3, "it can walk out again");
    }

    [Fact]
    public void ItSlidesAlongWallsAndNeverPassesThem()
    {
        Ground();
        Box(new Vector3(5, 2, 0), new Vector3(0.05f, 4, 30));
        Enter(Vector3.Zero);
        Go(new Vector3(14, 0, 9), 60);
        Assert.Equal(5 - 0.025f - 0.4f, Feet.X, 0.03f);
        Assert.Equal(9, Feet.Z, 0.2f);
        // One move of 500 units must be checked along its whole way, since its end lies far behind
        // the thin wall.
        _walker.Move(new Vector3(500, -1, 0));
        Assert.True(Feet.X < 5);
    }

    [Fact]
    public void SmallBumpsAndSeamsDoNotThrowIt()
    {
        // The fixed seed gives the same bumps in each run, so a failure can be repeated.
        var random = new Random(3);
        Ground(40, 80, (_, _) => (float)random.NextDouble() * 0.12f);
        Enter(new Vector3(-15, 0.2f, 0));
        Go(new Vector3(12, 0, 0.3f), 140, 60, _ => Assert.True(_walker.IsGrounded, $"in the air at {Feet}"));
        Assert.Equal(13, Feet.X, 0.7f);
    }

    [Fact]
    public void TheVelocityIsTheRealOneAndContactsAreToldInsideTheMove()
    {
        Ground().Name = "Ground";
        Box(new Vector3(3, 1, 0), new Vector3(1, 2, 9)).Name = "Wall";
        Enter(Vector3.Zero);
        var witness = _walker.SceneObject.Add<Witness>();
        Go(new Vector3(6, 0, 0), 10);
        // Contact with the ground is told again and again, so repeats are removed before
        // comparing.
        Assert.Equal("met Ground", string.Join(", ", witness.Heard.Distinct()));
        // Go also asks for 20 downwards, but the ground stops that part, so it must not appear in
        // the velocity.
        Assert.True(Vector3.Distance(_walker.Velocity, new Vector3(6, 0, 0)) < 0.01f, $"{_walker.Velocity}");
        witness.Take();
        _walker.Move(new Vector3(5, -0.1f, 0));
        // No frame runs between the move and this line, so the contacts must have been told during
        // Move itself.
        Assert.Equal("met Wall, met Ground", witness.Take());
        Go(new Vector3(6, 0, 0), 10);
        Assert.Equal(0, _walker.Velocity.Length(), 0.01f);
        _walker.Transform.Position = new Vector3(-9, 0, 0);
        Go(Vector3.Zero, 2);
        // A jump made through the Transform must not count as speed.
        Assert.Equal(0, _walker.Velocity.Length(), 0.01f);
    }

    [Fact]
    public void BodiesAreWallsUnlessItPushes()
    {
        Ground();
        var crate = Crate(new Vector3(2, 0.5f, 0));
        Enter(Vector3.Zero);
        Go(new Vector3(3, 0, 0), 60);
        Assert.Equal(2, crate.Pose.Position.X, 0.05f);
        _walker.PushForce = 60;
        Go(new Vector3(3, 0, 0), 90);
        Assert.True(crate.Pose.Position.X > 3, $"{crate.Pose.Position}");
        // Half the crate and the walker's radius make 0.9, so a smaller distance than 0.85 would
        // mean that it sinks into the crate.
        Assert.True(crate.Pose.Position.X - Feet.X > 0.85f, "it stays behind what it pushes");
    }

    /// <summary>Its way out from below a board leads down, and then through the ground.</summary>
    [Theory, InlineData(0.2f, 0.36f), InlineData(0.4f, 0.7f)]
    public void AShelfThatAppearsAroundItNeverPushesItThroughTheGround(float lowest, float gap)
    {
        Ground();
        Enter(Vector3.Zero);
        var boards = Enumerable.Range(0, 5).Select(i =>
            (Mesh.Cube, Matrix4x4.CreateScale(1.4f, 0.04f, 0.5f) * Matrix4x4.CreateTranslation(0.1f, lowest + i * gap, 0)));
        new SceneObject("Shelf").Add<MeshCollider>(shelf => shelf.Mesh = new Mesh(Mesh.Combine([.. boards])));
        Go(Vector3.Zero, 60);
        // Going through the ground would cost up to a third of a unit per frame, so 60 frames
        // would show it clearly.
        Assert.True(Feet.Y > -0.1f, $"{Feet}");
    }

    /// <summary>When a move begins, it only looks at what is near. This way out leads farther.</summary>
    [Fact]
    public void ALargeBoxThatAppearsAroundItPushesItAsideAndNotIntoTheGround()
    {
        Ground(40, 160, static (_, _) => 0);
        Enter(Vector3.Zero);
        Go(Vector3.Zero, 5);
        Box(new Vector3(0.3f, 1, 0), new Vector3(2, 2, 6));
        Go(Vector3.Zero, 30, 60, _ => Assert.InRange(Feet.Y, -0.01f, 0.05f));
        // The box's left side is at 0.3 - 1 = -0.7, and the radius of 0.4 puts the walker at -1.1.
        // That way out is 1.1 long, against 1.7 to the right.
        Assert.Equal(-1.1f, Feet.X, 0.05f);
    }
}
