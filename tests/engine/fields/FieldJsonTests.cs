/*
 * Checks how records are turned into JSON by their fields and read back, either into a new record
 * or over an existing one. Look gathers the kinds of fields that are written, skipped or renamed,
 * and Root adds inherited ones. Shade shows the hooks: BeforeWrite runs before its fields are
 * written and AfterRead once they are set.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Tamsel.Engine.Tests;

public class FieldJsonTests : EngineTest
{
    private enum Size { Small = 1, Large = 5 }

    [Authored]
    private struct Shade : IFieldHooks
    {
        [Authored] private string? _text;
        private int _value;

        public Shade(int value) => _value = value;
        public readonly int Value => _value;

        void IFieldHooks.BeforeWrite() => _text = $"v{_value}";
        /// <summary>
        /// Dropping the leading "v" turns "v40" back into 40; the number itself is not written, as
        /// _value is unmarked.
        /// </summary>
        void IFieldHooks.AfterRead() => _value = int.Parse(_text![1..], CultureInfo.InvariantCulture);
    }

    private class Root
    {
        public int first = 1;
        /// <summary>
        /// Marked private fields of a base class are written too, before those of the derived
        /// class, and a null string becomes "".
        /// </summary>
        [Authored] private string? _second = null;
        private string _hidden = "hidden";

        public string Hidden => _hidden + _second;
    }

    [Authored]
    private sealed class Part
    {
        public float weight = 0.5f;
        public string? label;
        public Part? below;
    }

    private sealed class Look : Root
    {
        public Size size = Size.Large;
        public Vector3 place = new(1, 2.5f, -3);
        public Color tint = Color.White;
        public List<Shade> shades = [];
        public Part part = new() { label = "é \"x\"" };
        public int[] numbers = [];
        /// <summary>
        /// Runtime fields are left out when writing and passed over when reading, so "counter":1
        /// leaves the 7.
        /// </summary>
        [Runtime] public int counter = 7;
        public Dictionary<string, int> table = [];
        public Component? user = null;
        public event Action? Changed;
        [Formerly("oldName")] public double newName;

        public void Raise() => Changed?.Invoke();
    }

    [Fact]
    public void Fields_are_written_in_order_and_read_back()
    {
        var culture = CultureInfo.CurrentCulture;
        // German numbers have a decimal comma, so 2.5 would come out as 2,5 and break the text if
        // the culture were followed.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        try
        {
            var look = new Look { shades = [new(3), new(40)], numbers = [1, 2], newName = 1e-7 };
            string json = FieldJson.Write(look);
            string expected = """{"first":1,"_second":"","size":5,"place":{"x":1,"y":2.5,"z":-3},"tint":{"r":1,"g":1,"b":1,"a":1}"""
                + ""","shades":[{"_text":"v3"},{"_text":"v40"}],"part":{"weight":0.5,"label":"é \"x\"","below":null}"""
                + ""","numbers":[1,2],"newName":1E-07}""";
            Assert.Equal(expected, json);

            var back = FieldJson.Read<Look>(json);
            Assert.Equal(json, FieldJson.Write(back));
            Assert.Equal([3, 40], back.shades.Select(shade => shade.Value));
            Assert.Contains("\n", FieldJson.Write(look, pretty: true));
        }
        finally
        {
            CultureInfo.CurrentCulture = culture;
        }
    }

    [Fact]
    public void Reading_over_a_record_sets_only_what_the_text_names()
    {
        var look = new Look { first = 9 };
        var part = look.part;
        FieldJson.ReadOver(look, """
            {"First":3,"unknown":{"a":[1,{}]},"part":{"weight":2},"shades":[{"_text":"v8"}],
            "oldName":4,"counter":1,"size":"Small","numbers":null}
            """);
        // Names must match in case, so "First" leaves the 9 alone. An enum is also read by its
        // name, and "oldName" reaches newName through its attribute.
        Assert.Equal((9, 2f, "é \"x\"", 4.0, 7, Size.Small), (look.first, look.part.weight, look.part.label, look.newName, look.counter, look.size));
        // The nested record is filled in place, which is why its label survives.
        Assert.Same(part, look.part);
        Assert.Equal(8, look.shades[0].Value);
    }

    [Theory]
    [InlineData("")]
    [InlineData("[1]")]
    [InlineData("""{"first":5""")]
    [InlineData("""{"first":5,"numbers":[1,}""")]
    public void Broken_text_leaves_the_record_whole(string json)
    {
        var look = new Look();
        Assert.ThrowsAny<JsonException>(() => FieldJson.ReadOver(look, json));
        // In two of the texts "first":5 stands before the broken spot, so the text has to be
        // checked to its end before a field is set.
        Assert.Equal(1, look.first);
    }

    [Fact]
    public void A_record_that_holds_itself_is_refused_with_its_name()
    {
        var part = new Part();
        part.below = part;
        Assert.Contains("Part holds itself", Assert.Throws<InvalidOperationException>(() => FieldJson.Write(part)).Message);
        // A refused record must not spoil the next write.
        Assert.Contains("first", FieldJson.Write(new Root()));
    }
}
