/*
 * Checks what a label makes of its text: characters and vertices, size in a layout, links and
 * copies. Add puts a label on the canvas or in a given parent, and MeshOf has it write its mesh at
 * once, without waiting for a frame. Other tests let frames pass first, because layout and clicks
 * are handled there. Indices into Info.Characters count the characters that are shown, without the
 * tags.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public sealed class LabelTests : EngineTest
{
    private readonly Rect _canvas;

    public LabelTests()
    {
        Font.Default = InterFonts.Medium;
        _canvas = (Rect)new SceneObject("Canvas", rect: true).Transform;
        _canvas.SceneObject.Add<Canvas>();
    }

    private Label Add(string text, Rect? parent = null, Action<Label>? set = null)
    {
        var made = new SceneObject("Label", (parent.OrNull() ?? _canvas).SceneObject, rect: true);
        return made.Add<Label>(label =>
        {
            (label.Text, label.FontSize) = (text, 20);
            // Runs after the defaults, so a test can replace them.
            set?.Invoke(label);
        });
    }

    private static ElementVertex[] MeshOf(Label label)
    {
        var mesh = new MeshWriter();
        label.WriteMesh(mesh);
        return mesh.Vertices.ToArray();
    }

    [Fact]
    public void Characters_can_be_moved_and_coloured_until_the_text_changes()
    {
        var label = Add("a <color=red>b</color>😀 <link=l>é</link>");
        label.Rect.Size = new Vector2(300, 50);
        var info = label.Info;
        var visible = info.Characters.AsSpan(0, info.CharacterCount).ToArray().Where(shown => shown.IsVisible).ToArray();
        Assert.Equal(['a', 'b', 0x1F600, 'é'], visible.Select(shown => shown.Code));
        // Each visible character has four vertices. Spaces and tags have none, so b starts at 4
        // although a space and a tag come before it. The emoji is one character here, though it is
        // two chars in the string.
        Assert.Equal([0, 4, 8, 12], visible.Select(shown => shown.FirstVertex));
        foreach (var shown in visible)
        {
            var corners = info.Positions.AsSpan(shown.FirstVertex, 4);
            Assert.True(corners[0].X == corners[1].X && corners[2].X == corners[3].X
                && corners[0].X < corners[2].X, "Bottom left, top left, top right, bottom right");
            Assert.True(corners[0].Y == corners[3].Y && corners[1].Y == corners[2].Y && corners[0].Y < corners[1].Y);
        }
        // Vertex 4 is the first of the b. Colours are written as red, green, blue, alpha, from the
        // highest byte to the lowest.
        Assert.Equal(0xFF0000FF, info.Colors[4]);

        info.Positions[0] += new Vector3(0, 7, 0);
        info.Colors[4] = 0x00FF0080;
        label.PushVertices();
        var mesh = MeshOf(label);
        Assert.Equal(info.Positions[0].Y, mesh[0].Position.Y);
        Assert.Equal(0x00FF0080u, mesh[4].Color);
        // Pushing must not mark the label as changed, or the text would be laid out again and the
        // edits lost.
        Assert.False(label.HasChanged);

        label.Text = "other";
        Assert.True(label.HasChanged);
        Assert.Equal(5 * 4, MeshOf(label).Length);
        // The same Info is filled anew for the new text, so code may keep it, but not what it read
        // from it before.
        Assert.Same(info, label.Info);
        Assert.Equal(5, info.CharacterCount);
    }

    /// <summary>
    /// Spaces don't count, so "a b c" has three characters to reveal. At 1.5 the a is full and the
    /// b half there: 0.5 * 255 is cut to 127. A count above three shows everything.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 255)]
    [InlineData(1.5f, 2, 127)]
    [InlineData(99, 3, 255)]
    public void Text_is_revealed_by_visible_characters(float count, int shown, int lastAlpha)
    {
        var label = Add("a b c");
        label.Revealed = count;
        var mesh = MeshOf(label);
        Assert.Equal(shown * 4, mesh.Length);
        if (shown > 0)
            Assert.Equal((uint)lastAlpha, mesh[^1].Color & 255);
    }

    [Fact]
    public void Text_takes_the_room_it_needs_in_a_layout()
    {
        // A column of texts in a row. If the row gets narrower, the texts need more lines, although the column keeps its height.
        var row = (Rect)new SceneObject("Row", _canvas.SceneObject, rect: true).Transform;
        row.Size = new Vector2(160, 500);
        row.SceneObject.Add<HorizontalLayout>().ExpandWidth = true;
        var list = (Rect)new SceneObject("List", row.SceneObject, rect: true).Transform;
        list.SceneObject.Add<VerticalLayout>();
        var first = Add("These words need two lines", list);
        var second = Add("One", list);
        Frames(2);
        // The height of a single line, which the later heights are measured against.
        float line = second.Rect.Height;
        Assert.Equal(line * 2, first.Rect.Height, 0.3f);
        second.Text = "Now these need two lines too";
        Frames(2);
        Assert.Equal(line * 2, second.Rect.Height, 0.3f);
        row.Size = new Vector2(80, 500);
        Frames(2);
        Assert.InRange(first.Rect.Height, line * 2.5f, line * 6);
        Assert.Equal(first.PreferredSize(80).Y, first.Rect.Height, 0.3f);
        // From the top of the first text to the bottom of the second there is just the sum of
        // their heights: no gap and no overlap.
        Assert.Equal(first.Rect.Height + second.Rect.Height, first.Rect.LocalPosition.Y + first.Rect.Area.Top - second.Rect.LocalPosition.Y
            - second.Rect.Area.Bottom, 0.3f);
        // The second label measures a text it doesn't show. The result must depend on text and
        // width, not on its own words.
        Assert.Equal(first.PreferredSize(160).Y, second.PreferredSize("These words need two lines", 160).Y);
    }

    [Fact]
    public void Text_in_the_world_is_sharp_as_soon_as_it_pops_up()
    {
        _canvas.SceneObject.Get<Canvas>()!.Kind = CanvasKind.World;
        Label shown = Add("Dry paws"), hidden = Add("Dry paws");
        hidden.Rect.LocalScale = Vector3.Zero;
        Frames(20);
        // At scale zero a label has no size on the screen to go by. It must still use the same
        // picture as the full-sized one, or it would be blurred when it grows.
        Assert.Same(shown.Info.Pictures[0], hidden.Info.Pictures[0]);
    }

    [Fact]
    public void Links_are_pressed_and_other_words_let_the_click_through()
    {
        var pressed = new List<string>();
        var button = (Rect)new SceneObject("Button", _canvas.SceneObject, rect: true).Transform;
        button.SetInset(Edge.Left, 100, 300);
        button.SetInset(Edge.Bottom, 100, 50);
        button.SceneObject.Add<Button>().onClick.Add(() => pressed.Add("button"));
        var label = Add("see <link=\"rarity_rare\">this hat</link> now", button);
        label.Rect.Fill();
        label.SceneObject.Add<TextLinks>().onPress.Add(pressed.Add);
        Frames(2);
        // In "see this hat now", 1 is in "see", 6 in the link and 15 in "now". The label covers
        // the button, so a click on plain words has to pass through it, and one on the link must
        // not reach the button as well.
        foreach (int character in (int[])[1, 6, 15])
        {
            ref var shown = ref label.Info.Characters[character];
            var point = label.Transform.ToWorld(new Vector3((shown.Left + shown.Right) / 2, shown.Baseline + 4, 0));
            Devices.Send(InputEvent.MouseTo(new Vector2(point.X, point.Y)));
            Devices.Send(InputEvent.MouseDown(MouseButton.Left));
            Devices.Send(InputEvent.MouseUp(MouseButton.Left));
            Frames();
        }
        Assert.Equal(["button", "rarity_rare", "button"], pressed);
    }

    /// <summary>Players may write texts that look like the id of a translation. Copies of the label must show them unchanged.</summary>
    [Fact]
    public void Copies_show_the_same_words()
    {
        var label = Add("@3551 <b>x");
        var copy = label.SceneObject.Copy(_canvas.SceneObject).Get<Label>()!;
        // Text gives back the string with its markup, so the open tag has to be there too.
        Assert.Equal("@3551 <b>x", copy.Text);
    }
}
