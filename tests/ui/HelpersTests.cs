/*
 * Drives small interface helpers through real input and checks what they show. Gallery and
 * TimeBadge each start the game, load a template onto the popup canvas and wait for the copy,
 * which reaches them through a callback. The tests then send device events or press elements by
 * name, let frames or seconds pass, and read sliders, positions, texts and colours. Input takes
 * effect only as frames run, so a wait belongs between each action and its check.
 */
using System.Numerics;

namespace Tamsel.Ui.Tests;

/// <summary>The small helper components for interface elements, tested in the gallery that shows them.</summary>
public class HelpersTests : UiTest
{
    private SceneObject Gallery()
    {
        StartGame();
        SceneObject? made = null;
        // The copy arrives through the callback, perhaps frames later, so the method must wait for
        // it before it returns. The extra half second lets the gallery settle before tests measure
        // positions in it.
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(
            "ui/gallery/HelpersGallery", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true, copy => made = copy);
        Until(() => made.Exists());
        Run(0.5f);
        return made!;
    }

    private static Vector2 CenterOf(SceneObject target)
    {
        // Starts from the middle of the local area, so the place of the pivot does not matter. The
        // result is sent as a mouse position, which relies on the canvas using the same units as
        // the screen.
        var rect = (Rect)target.Transform;
        var center = rect.ToWorld(new Vector3(rect.Area.Center, 0));
        return new Vector2(center.X, center.Y);
    }

    private static void Drag(Vector2 from, Vector2 by)
    {
        Devices.Send(InputEvent.MouseTo(from));
        Frames();
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Frames();
        // Moves in five steps with a frame after each, so the interface sees a movement and not a
        // jump. For by = (-80, 10) the pointer is at -16, -32, -48, -64 and -80 from its start.
        for (int i = 1; i <= 5; i++)
        {
            Devices.Send(InputEvent.MouseTo(from + by * i / 5));
            Frames();
        }
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames();
    }

    [Fact]
    public void A_long_press_shows_its_progress()
    {
        var gallery = Gallery();
        var progress = gallery.FindBelow("Progress")!.Get<Slider>()!;
        Devices.Send(InputEvent.MouseTo(CenterOf(gallery.FindBelow("Hold")!)));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Run(0.3f);
        // The press is not complete yet. If the slider fills evenly, this range fits a full press
        // of about 0.38 to 0.75 seconds.
        Assert.InRange(progress.Value, 0.4f, 0.8f);
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames(2);
        Assert.InRange(progress.Value, 0.1f, 0.8f); // moves back smoothly instead of jumping
        Run(0.3f);
        Assert.Equal(0, progress.Value);
    }

    [Fact]
    public void Clicks_pass_through_and_releases_count()
    {
        var gallery = Gallery();
        var clicked = new List<string>();
        // Each pass of the loop has its own name variable, so each handler records its own button.
        foreach (string name in new[] { "Under", "Release" })
            gallery.FindBelow(name)!.Get<Button>()!.onClick.Add(() => clicked.Add(name));
        Press("Under/Veil");
        Run(0.4f);
        Assert.Equal(["Under"], clicked);

        // The button goes down in a corner of the screen and comes up over Release, so an ordinary
        // click, which needs both on the same element, cannot explain the second entry.
        Devices.Send(InputEvent.MouseTo(new Vector2(5, 5)));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Frames(2);
        Devices.Send(InputEvent.MouseTo(CenterOf(gallery.FindBelow("Release")!)));
        Frames(2);
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Run(0.4f);
        Assert.Equal(["Under", "Release"], clicked);
    }

    [Fact]
    public void The_direction_of_a_drag_chooses_what_scrolls()
    {
        var gallery = Gallery();
        var row = gallery.FindBelow("Row")!.Get<ScrollView>()!.Content!;
        var list = gallery.FindBelow("List")!.Get<ScrollView>()!.Content!;
        var (rowStart, listStart) = (row.AnchoredPosition, list.AnchoredPosition);
        // Mostly sideways: the row must take the drag, and the 10 units of vertical movement must
        // not reach the list at all.
        Drag(CenterOf(gallery.FindBelow("Chip")!), new Vector2(-80, 10));
        Assert.True(row.AnchoredPosition.X < rowStart.X - 20);
        Assert.Equal(listStart, list.AnchoredPosition);

        // Lets the row come to rest before its position is read again, as the next check compares
        // it exactly.
        Run(1);
        rowStart = row.AnchoredPosition;
        Drag(CenterOf(gallery.FindBelow("Chip2")!), new Vector2(10, 60));
        Assert.Equal(rowStart, row.AnchoredPosition);
        Assert.True(list.AnchoredPosition.Y > listStart.Y + 20);
    }

    [Fact]
    public void Elements_follow_the_size_of_their_words()
    {
        var gallery = Gallery();
        var quick = (Rect)gallery.FindBelow("Quick")!.Transform;
        var smooth = (Rect)gallery.FindBelow("Smooth")!.Transform;
        Assert.Equal(quick.Size, smooth.Size);
        float before = quick.Width;
        Press("More");
        Frames(5);
        Assert.True(quick.Width > before + 50);
        // Five frames after the press, Quick already has its new width while Smooth is still on
        // its way between the old and the new one.
        Assert.InRange(smooth.Width, before + 1, quick.Width - 1);
        Run(0.4f);
        Press("More");
        Run(0.6f);
        Assert.Equal(420, quick.Width);
        Assert.Equal(quick.Size, smooth.Size);
    }

    [Fact]
    public void Pages_keys_tips_and_themes_change_what_is_shown()
    {
        var gallery = Gallery();
        Press("Turn/Next");
        Run(0.4f);
        Assert.Equal([false, true, false], new[] { "First", "Second", "Third" }.Select(page => gallery.FindBelow(page)!.Active));
        // Adding 2 to the enum value gives the key two places after Digit1, which chooses the
        // third group.
        Press(Key.Digit1 + 2);
        Assert.Equal([false, false, true], new[] { "One", "Two", "Three" }.Select(group => gallery.FindBelow(group)!.Active));

        // The body is hidden until a tooltip appears, so the search has to include inactive
        // objects.
        var body = UI_TooltipController.instance!.GetInChildren<UI_TooltipBody>(inactive: true)!;
        Press("Toggle");
        // Visiting Chooser first makes the return to Toggle a fresh entry of the pointer, which
        // starts the tooltip's delay.
        Hand.PointAt("Chooser");
        Frames(2);
        Hand.PointAt("Toggle");
        Run(0.8f);
        Assert.Equal(LocalizationChartData.GetString("41902"), body.text.Text);

        var face = gallery.FindBelow("SwitchTheme")!.FindBelow("Face")!.Get<KxImage>()!;
        var usual = face.Color;
        Press("SwitchTheme");
        Run(0.4f);
        Assert.NotEqual(usual, face.Color);
        Press("SwitchTheme");
        Run(0.4f);
        Assert.Equal(usual, face.Color);
    }

    private UI_TimeRemainingBadge TimeBadge()
    {
        StartGame();
        UI_TimeRemainingBadge? badge = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>("ui/TimeBadge", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true,
            copy => badge = copy.OrNull()?.Get<UI_TimeRemainingBadge>());
        Until(() => badge.Exists());
        return badge!;
    }

    [Fact]
    public void A_thing_is_new_when_its_entry_of_the_calendar_begins()
    {
        var badge = TimeBadge();
        var thing = new BaseDef { defID = "7" };
        thing.AddComponent(new AvailabilityDefComponent { dateOverrideRef = new ChartDef { DefID = CalendarDefDefines.CLOSEDBETABADGEDATE } });
        badge.Setup(thing);
        var since = badge.GetNewDateDifference();
        // The clock runs on between the two readings, so the result lies slightly after the
        // entry's beginning. Date cuts off that remainder.
        Assert.Equal(new DateTime(2026, 1, 1), (CoreDateUtils.Now - since).Date);
        Assert.False(AvailabilityDefComponent.AvailabilitySearch(thing.GetComponent<AvailabilityDefComponent>()!, "2025-06-01"));
    }

    [Fact]
    public void A_countdown_goes_on_after_its_window_was_hidden()
    {
        var badge = TimeBadge();
        // 30 hours are one day and six hours, and the label names only the whole day. The spare
        // hours keep the text the same throughout the test.
        badge.Setup(null, CoreDateUtils.Now + TimeSpan.FromHours(30));
        Run(0.2f);
        var left = badge.SceneObject.FindBelow("Left")!.Get<KxTextLabel>()!;
        Assert.Equal("1 Day", left.Text);
        badge.SceneObject.SetActive(false);
        Frames(2);
        badge.SceneObject.SetActive(true);
        // Without emptying the label, the text from before the hiding would satisfy the check even
        // if the countdown had stopped.
        left.Text = "";
        Run(1.5f);
        Assert.Equal("1 Day", left.Text);
    }
}
