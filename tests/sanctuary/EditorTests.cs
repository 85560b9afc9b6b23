/*
 * Drives a `FurnitureEditor` with a simulated mouse and checks where the pieces end up, what is
 * selected and which messages are sent. Each test calls `Begin` first, since the editor and the
 * camera that the helpers share are null until then. `Place` puts pieces on the floor, and
 * `Press`, `DragTo` and `LetGo` turn world positions into pointer positions through the camera.
 * Time passes for the editor only inside `Edit`, so a change to `Hand` has no effect on it before
 * the next frame is run.
 */
namespace Tamsel.Sanctuary.Tests;

/// <summary>Furniture on a bare floor under a camera, and somebody with a mouse. There is no home around it.</summary>
public class EditorTests : GameTest
{
    /// <summary>
    /// Carries no behaviour; it only gives the editor's constructor a component on a scene object
    /// of its own.
    /// </summary>
    private sealed class Owner : Component;

    private FurnitureEditor _editor = null!;
    private Camera _camera = null!;
    /// <summary>
    /// Words for the messages in order of arrival. They pile up from `Begin` on, so clear the list
    /// before checking a single gesture.
    /// </summary>
    private readonly List<string> _told = [];

    private void Begin()
    {
        StartGame();
        var floor = new SceneObject("Floor") { Layer = Layers.Index("Sanctuary") };
        floor.Add<BoxCollider>(static box => box.Size = new Vector3(20, 0.02f, 20));
        floor.Add<SanctuarySurface>();
        _camera = new SceneObject("Eye").Add<Camera>();
        // As far up as back, so the view falls on the origin at 45 degrees. The height of a point
        // therefore changes where it appears on the screen, and tests give a height when they aim
        // at something above the floor.
        _camera.Transform.Position = new Vector3(0, 12, -12);
        _camera.Transform.LookAt(Vector3.Zero);
        _editor = new FurnitureEditor(new SceneObject("Owner").Add<Owner>()) { Layout = new SanctuaryLayoutData() };
        _editor.Finder.Camera = _camera;
        CoreMessageManager.AddListener<SanctuaryPositionMessage>(_ => _told.Add("pan"));
        CoreMessageManager.AddListener<SanctuaryRotationMessage>(_ => _told.Add("orbit"));
        CoreMessageManager.AddListener<SanctuaryObjectSelectedMessage>(
            message => _told.Add(message.sanctuaryObject.OrNull() is { } it ? $"select {it.Name}" : "select nothing"));
        // The view is centred on the origin, so this keeps the pointer off the middle, where most
        // tests put their first piece, while the first two frames run.
        Hand.PointAt(new Vector2(5, 5));
        Edit(2);
    }

    private static SanctuaryObjectBase Place(string name, float x, float z, float size = 1, bool canStack = false, bool canStackOn = false)
    {
        var it = new SceneObject(name).Add<SanctuaryObjectBase>();
        it.MovePosition(new Vector3(x, 0.02f, z));
        var shape = new SceneObject("Shape", it.SceneObject);
        // Raises the cube by half its size, so that the piece's own origin lies at its bottom.
        // With size 1 it reaches from 0.02 to 1.02, and the stacking test relies on that 1.02.
        shape.Transform.LocalPosition = new Vector3(0, size / 2, 0);
        shape.Transform.LocalScale = new Vector3(size);
        it.meshCollider = shape.Add<MeshCollider>(static mesh => mesh.Mesh = Mesh.Cube);
        it.SetSanctuaryItemDefComponent(new SanctuaryItemDefComponent { canStack = canStack, canStackOn = canStackOn });
        // Comes last, when position, shape and definition are set, and makes the present spot
        // count as the piece's place.
        it.AssumeGoodPlace();
        return it;
    }

    private void Edit(int frames = 1)
    {
        // One pass is one frame of the editor: the game advances, then buttons are read, then the
        // editor acts on them, then the mark is shown.
        for (int i = 0; i < frames; i++)
        {
            Frames();
            _editor.ReadButtons();
            _editor.Update();
            _editor.ShowMark();
        }
    }

    private Vector2 OnScreen(Vector3 place)
    {
        var point = _camera.WorldToScreen(place);
        return new Vector2(point.X, point.Y);
    }

    private void Press(Vector3 place, MouseButton button = MouseButton.Left, int frames = 1)
    {
        Hand.PointAt(OnScreen(place));
        // One frame with the pointer already there, so the press doesn't begin with a jump. The
        // button stays down afterwards, until `LetGo`.
        Edit();
        Hand.Hold(button);
        Edit(frames);
    }

    private void DragTo(Vector3 place)
    {
        Hand.PointAt(OnScreen(place));
        Edit(4);
    }

    private void LetGo(MouseButton button = MouseButton.Left)
    {
        Hand.LetGo(button);
        Edit(2);
    }

    private static void AssertAt(float x, float z, SanctuaryObjectBase it)
    {
        // Compares only x and z; height is left out and needs its own check.
        var place = it.Transform.Position;
        Assert.True(Vector2.Distance(new(x, z), new(place.X, place.Z)) < 0.1f, $"{it.Name} is at {place}");
    }

    [Fact]
    public void Short_presses_select_and_long_ones_move_or_turn()
    {
        Begin();
        var chair = Place("Chair", 0, 0);
        // Three frames make a short press, which selects; the twelve below make a long one, which
        // takes hold of the chair.
        Press(Vector3.Zero, frames: 3);
        LetGo();
        Assert.Same(chair, _editor.Selected);
        AssertAt(0, 0, chair);

        Press(Vector3.Zero, frames: 12);
        Assert.True(_editor.IsMoving);
        DragTo(new(3, 0, 1));
        LetGo();
        AssertAt(3, 1, chair);
        Assert.False(_editor.IsMoving);

        Press(chair.Transform.Position, MouseButton.Right, 12);
        // The chair starts at 0 degrees, and 30 pixels to the right turn it by -30, which reads as
        // 330.
        Hand.PointAt(OnScreen(chair.Transform.Position) + new Vector2(30, 0));
        Edit();
        Assert.Equal(330, Rotations.ToAngles(chair.Transform.Rotation).Y, 0.5f);
        LetGo(MouseButton.Right);
        AssertAt(3, 1, chair);

        _told.Clear();
        // The chair is at (3, 1) by now, so this hits bare floor. The selection is cleared once,
        // and every later message must be a pan, with no orbit and no second selection on release.
        Press(new(-4, 0, 0), frames: 12);
        LetGo();
        Assert.Equal("select nothing", _told[0]);
        Assert.True(_told.Count > 10 && _told.Skip(1).All(static word => word == "pan"));
    }

    [Fact]
    public void Furniture_stops_at_other_furniture_and_small_things_go_onto_it()
    {
        Begin();
        var (table, chair, lamp) = (Place("Table", 3, 0, canStackOn: true), Place("Chair", 0, 0), Place("Lamp", -3, 0, 0.3f, canStack: true));
        Press(Vector3.Zero, frames: 12);
        DragTo(new(3, 0, 0));
        // The fit describes the spot under the pointer, not where the chair is. The table begins
        // at x = 2.5 and the chair is 0.5 wide to each side, so the chair can get no further than
        // x = 2.
        Assert.Equal((SanctuaryFit.InTheWay, table), (_editor.WantedFit, _editor.Obstacle));
        LetGo();
        Assert.True(chair.DoesFit(out _));
        Assert.InRange(chair.Transform.Position.X, 1.5f, 2);

        Press(new(-3, 0.1f, 0), frames: 12);
        DragTo(new(3, 1.02f, 0));
        LetGo();
        Assert.Same(table, lamp.sanctuaryObjectParent);
        Assert.Equal(1.02f, lamp.Transform.Position.Y, 0.02f);
    }

    /// <summary>Something happens to a piece while the player holds it.</summary>
    [Theory, InlineData("gone"), InlineData("closed"), InlineData("new")]
    public void Nothing_follows_the_mouse_that_the_player_does_not_hold(string what)
    {
        Begin();
        var (held, other) = (Place("Held", 0, 0), Place("Other", 3, 3));
        Press(Vector3.Zero, frames: 12);
        DragTo(new(-2, 0, 0));
        switch (what)
        {
            // The button is still down when the other piece gets selected, so that piece must not
            // inherit the hold.
            case "gone":
                _editor.Forget(held);
                held.SceneObject.Destroy();
                _editor.Selected = other;
                break;
            case "closed":
                _editor.End();
                Hand.LetGo(MouseButton.Left);
                // With the editor closed, only the buttons are read, so it learns of the release
                // without an update.
                for (int i = 0; i < 3; i++)
                {
                    Frames();
                    _editor.ReadButtons();
                }
                _editor.SelectNew(other);
                break;
            case "new":
                // A new piece can't take over the selection during a hold; the held one stays and
                // goes on to (-4, -2).
                _editor.SelectNew(other);
                Assert.Same(held, _editor.Selected);
                break;
        }
        DragTo(new(-4, 0, -2));
        AssertAt(3, 3, other);
        LetGo();
        if (what == "new")
            AssertAt(-4, -2, held);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_piece_from_the_list_follows_only_the_press_that_brought_it(bool isHeld)
    {
        Begin();
        Press(new(-3, 0, 0));
        var made = Place("New", 0, 0);
        _editor.SelectNew(made);
        // The button is down in both cases. Taken into the hand, the piece follows the drag to
        // (-4, 3); dropped, it stays at (2, 2) while the same drag goes on.
        if (isHeld)
            _editor.TakeIntoHand(made);
        else
            _editor.Drop(made, OnScreen(new(2, 0, 2))); // The player moves the view now.
        DragTo(new(-4, 0, 3));
        LetGo();
        AssertAt(isHeld ? -4 : 2, isHeld ? 3 : 2, made);
    }

    /// <summary>New pieces that have found no place stay below the pointer, and aren't saved. The mark must not say that they fit there.</summary>
    [Fact]
    public void A_new_piece_without_a_place_fits_only_where_it_is_free()
    {
        Begin();
        Place("Table", 3, 0);
        Press(new(3, 0, 0));
        var made = Place("New", 3, 0);
        // Takes back the good place that `Place` has granted, as the piece stands inside the
        // table.
        made.LosePlace();
        _editor.SelectNew(made);
        _editor.TakeIntoHand(made);
        // The table covers x from 2.5 to 3.5, so 3.2 still overlaps it.
        DragTo(new(3.2f, 0, 0));
        Assert.Equal((SanctuaryFit.InTheWay, false), (_editor.WantedFit, made.HasPlace));
        DragTo(new(0, 0, 3));
        Assert.Equal((SanctuaryFit.Fits, true), (_editor.WantedFit, made.HasPlace));
    }

    [Fact]
    public void A_press_of_one_button_ends_that_of_the_other()
    {
        Begin();
        var chair = Place("Chair", 0, 0);
        Press(Vector3.Zero, frames: 12);
        // The left button is never let go, so only the second press can have ended the move.
        Hand.Hold(MouseButton.Right);
        Edit(12);
        Assert.Equal((false, true), (_editor.IsMoving, _editor.IsTurning));
        DragTo(new(3, 0, 0));
        AssertAt(0, 0, chair);
    }

    /// <summary>On slow machines, the mouse has gone on by the end of the frame in which the player presses or lets go.</summary>
    [Fact]
    public void Slow_frames_take_and_drop_furniture_where_the_player_does()
    {
        Begin();
        var chair = Place("Chair", 0, 0);
        FrameSeconds = 0.2f;
        Hand.PointAt(OnScreen(Vector3.Zero));
        Hand.Hold(MouseButton.Left);
        // Moves on before any frame has run. At x = 1.5 the pointer is off the chair, which ends
        // at 0.5, so the chair is found only if the press counts where it happened. The release
        // below works likewise: (3, 1) must count, not (-4, -2).
        Hand.PointAt(OnScreen(new(1.5f, 0, 0)));
        Edit();
        Hand.PointAt(OnScreen(new(2, 0, 0)));
        Edit();
        Hand.PointAt(OnScreen(new(3, 0, 1)));
        Hand.LetGo(MouseButton.Left);
        Hand.PointAt(OnScreen(new(-4, 0, -2)));
        Edit(2);
        FrameSeconds = UsualFrameSeconds;
        Assert.Same(chair, _editor.Selected);
        AssertAt(3, 1, chair);
    }

    [Fact]
    public void Turned_furniture_ticks_and_does_not_buzz()
    {
        Begin();
        var chair = Place("Chair", 0, 0);
        SanctuaryLayoutData? layout = null;
        chair.SceneObject.LoadBundledAsset<SanctuaryLayoutData>("sanctuary/houses/burrow/Layout", loaded => layout = loaded);
        // Loading ends some frames later, and the sound can be loaded only from the finished
        // layout, so both waits must come before the turning.
        Until(() => layout.Exists(), what: "the sounds of a home");
        _editor.Layout = layout;
        layout!.audioRotateItem.Load(chair.SceneObject);
        Until(static () => TamselAudioManager.instance!.BankIsLoadedForEvent("event:/UI/Slide") == SoundBankState.Loaded);
        Press(Vector3.Zero, MouseButton.Right, 12);
        int most = 0;
        for (int i = 1; i <= 40; i++)
        {
            Hand.PointAt(OnScreen(Vector3.Zero) + new Vector2(3 * i, 0));
            Edit();
            most = Math.Max(most, AudioSystem.Usage.Instances);
        }
        // The highest count after any of the 40 frames. Zero would mean that turning made no
        // sound, and two that sounds overlapped.
        Assert.Equal(1, most);
    }

    /// <summary>Pictures fit only on walls, so the floor is no place for them.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_picture_that_is_dragged_over_the_floor_returns_when_decorating_ends(bool isLetGo)
    {
        Begin();
        var picture = Place("Picture", 0, 0);
        // Set after `Place`, so the spot on the floor already counts as the picture's place and is
        // where it returns to.
        picture.data.isWallObject = true;
        Press(Vector3.Zero, frames: 12);
        DragTo(new(3, 0, 1));
        if (isLetGo)
            LetGo();
        else
            _editor.End();
        AssertAt(0, 0, picture);
    }
}
