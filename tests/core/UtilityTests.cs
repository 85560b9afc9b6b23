/*
 * Compares helpers for text, numbers, dates, colours, lists and positions with worked results.
 * Simple cases stand in tables that Check walks through; cases that need setup, log an error or
 * change state have tests of their own. The culture test changes settings of the whole process and
 * has to put them back. Many rows fix an edge, such as an empty range, a step of zero or
 * unreadable input, so a changed result there is a changed rule for callers.
 */
using System.Globalization;
using System.Numerics;

namespace Tamsel.Core.Tests;

/// <summary>Utility functions without side effects.</summary>
public class UtilityTests : GameTest
{
    /// <summary>
    /// Both sides are boxed and compared with Equals, so the type has to match as well: 5f is not
    /// equal to 5, and a long needs its L. The message counts cases from 1, and the first wrong
    /// case ends the test.
    /// </summary>
    private static void Check(params (object? Expected, object? Actual)[] cases)
    {
        for (int i = 0; i < cases.Length; i++)
            Assert.True(Equals(cases[i].Expected, cases[i].Actual), $"Case {i + 1}: expected {cases[i].Expected}, got {cases[i].Actual}");
    }

    /// <summary>
    /// Sizes change their unit at 1000 but are divided by 1024: 1000 / 1024 = 0.98, shown as "1.0
    /// KB". A packed name is an ID followed by a name in brackets; if one half is missing, the
    /// other is returned for it. Bundle IDs get lower case and a slash at both ends, and double
    /// slashes are halved in one pass, so three become two. A slash at the very start doesn't split
    /// a path, and "$1" is inserted as plain text, not as a regex group.
    /// </summary>
    [Fact]
    public void Texts() => Check(
        ("1.5 KB", CoreSharedUtils.FormatBytesToMegaBytes(1536, 1)),
        ("999.0 bytes", CoreSharedUtils.FormatBytesToMegaBytes(999, 1)),
        ("1.0 KB", CoreSharedUtils.FormatBytesToMegaBytes(1000, 1)),
        ("1 MB", CoreSharedUtils.FormatBytesToMegaBytes(1048576, 0)),
        ("1 TB", CoreSharedUtils.FormatBytesToMegaBytes(1L << 40, 0)),
        ("0.00 bytes", CoreSharedUtils.FormatBytesToMegaBytes(0, 2)),
        ("1.18 MB", CoreSharedUtils.FormatBytesToMegaBytes(1234567, 2)),
        ("1042", CoreSharedUtils.GetDefIDFromPackedName("1042 (Blue Lantern)")),
        ("Blue Lantern", CoreSharedUtils.GetDefNameFromPackedName("1042 (Blue Lantern)")),
        ("1042", CoreSharedUtils.GetDefNameFromPackedName("1042")),
        ("Blue Lantern", CoreSharedUtils.GetDefIDFromPackedName("(Blue Lantern)")),
        (true, CoreSharedUtils.ArePackedDefNamesEqual("1 (Lamp)", "2 (Lamp)")),
        (false, CoreSharedUtils.ArePackedDefNamesEqual("1 (Lamp)", "2 (Lantern)")),
        ("/items/hats/", CoreSharedUtils.RepairBundleIDString("Items//Hats")),
        ("/a//b/", CoreSharedUtils.RepairBundleIDString("a///b")),
        ("\\\"\\/\\t\\u0001", CoreSharedUtils.CleanForJSON("\"/\t\u0001")),
        ("/abc", "/abc".LastPathElement()),
        ("c", "a/b/c".LastPathElement()),
        ("a$1b", "aXb".ReplaceCaseInsensitiveFind("x", "$1")));

    /// <summary>
    /// An empty range gives 0 instead of a division by zero, and values beyond a range are clamped.
    /// ClampIndex wraps: above 5 it goes to 0, not to the lower limit 2, and below 2 it goes to 5.
    /// Rounding to a step of 0 returns the number itself, and text that is no number converts to 0.
    /// Layers 0 and 3 give 1 + 8 = 9, and 35 adds no other bit.
    /// </summary>
    [Fact]
    public void Numbers() => Check(
        (5f, CoreSharedUtils.Map(0.5, 0, 1, 0, 10)),
        (0f, CoreSharedUtils.GetPercentage(5, 5, 5)),
        (1f, CoreSharedUtils.GetPercentage(15, 0, 10)),
        (true, CoreSharedUtils.IsOdd(-3)),
        (true, CoreSharedUtils.IsOdd(2.5f)),
        (0, 6.ClampIndex(2, 5)),
        (5, 1.ClampIndex(2, 5)),
        (10, 7.RoundUpToNearest(5)),
        (5, 7.RoundDownToNearest(5)),
        (7, 7.RoundUpToNearest(0)),
        (true, " TRUE ".ConvertToType<bool>()),
        (0, "abc".ConvertToType<int>()),
        (false, "abc".IsValidAsType(typeof(float))),
        (".5", StringSerializableUtils.MakeStringFromFloat(0.5f)),
        ("2.0", StringSerializableUtils.MakeStringFromFloat(2)),
        ("-0.25", StringSerializableUtils.MakeStringFromFloat(-0.25f)),
        ("1.234568", StringSerializableUtils.MakeStringFromFloat(1.2345678f)),
        (0.5f, StringSerializableUtils.MakeFloatFromString(".5")),
        (0.75f, Interpolation.Interpolate(Interpolation.InterpolationType.EaseOut, 0.5f)),
        (0.5f, Interpolation.Interpolate(Interpolation.InterpolationType.EaseInOut, 0.5f)),
        (-1L, NumUtil.FromHex("0x" + NumUtil.ToHex(-1))),
        (9, GetLayer.CombinedLayerMask(0, 3, 35)),
        (2, EnumListAttribute.EnumValueToIndex(AssetQualityLevel.Medium)));

    /// <summary>
    /// From a Wednesday to the next Monday is five days, and the time of day is kept. The end of a
    /// range is outside it. Half milliseconds are rounded to the even neighbour: 1000.5 becomes
    /// 1000 and 1001.5 becomes 1002.
    /// </summary>
    [Fact]
    public void Dates() => Check(
        (5, CoreDateUtils.GetDaysUntilDayOfWeek(new DateTime(2024, 3, 6), DayOfWeek.Monday)),
        (new DateTime(2024, 3, 11, 10, 0, 0), CoreDateUtils.GetNextDayOfWeek(new DateTime(2024, 3, 6, 10, 0, 0), DayOfWeek.Monday)),
        (false, CoreDateUtils.IsDateInRange(5, 1, 5)),
        (1000L, CoreDateUtils.ToUnixTimestamp(DateTime.UnixEpoch.AddTicks(10005000))),
        (1002L, CoreDateUtils.ToUnixTimestamp(DateTime.UnixEpoch.AddTicks(10015000))),
        (DateTime.UnixEpoch, CoreDateUtils.FromUnixTimestampUtc(0)));

    [Fact]
    public void Colours()
    {
        var color = new HSVColor(0.5f, 0.25f, 1);
        // The three parts are written together, each multiplied by 10000, while the single fields
        // stay empty.
        Assert.Equal("""{"_h":"","_s":"","_v":"","_hsv":"5000,2500,10000"}""", FieldJson.Write(color));
        Assert.Equal(color, FieldJson.Read<HSVColor>(FieldJson.Write(color)));
        // A fourth pair of hex digits doesn't change the result. Unreadable hex gives white and an
        // incomplete list gives magenta; both log an error, which is why two are expected below.
        Check(
            (new Color(1, 128 / 255f, 0), ColorUtils.HexToColor("FF800040")),
            ("FF8000", ColorUtils.ColorToHex(new Color(1, 128 / 255f, 0))),
            (Color.Red, ColorUtils.CSVToColor("255,0,0")),
            ("\"255,255,255,255\"", ColorUtils.ColorToCSV(Color.White)),
            (Color.White, ColorUtils.HexToColor("")),
            (new Color(1, 0, 1), ColorUtils.CSVToColor("1,2")));
        ExpectError("Bad Hex input");
        ExpectError("Malformed Color: 1,2");
        // Hue -30 is the same as 330: full red and half blue. 127.5 is cut to 127, not rounded up.
        ColorUtils.HsvToRgb(-30, 1, 1, out int r, out int g, out int b);
        Assert.Equal((255, 0, 127), (r, g, b));
    }

    [Fact]
    public void Lists()
    {
        // The target index counts after the element has been taken out: 1 to 3 turns 0123 into 023
        // and then 0231. A target past the end means the end, and a negative one changes nothing.
        foreach (var (from, to, order) in new[] { (1, 3, "0231"), (3, 1, "0312"), (1, 9, "0231"), (2, -1, "0123"), (0, 0, "0123") })
        {
            List<int> list = [0, 1, 2, 3];
            list.MoveElement(from, to);
            Assert.Equal(order, string.Concat(list));
        }
        var state = Rng.State;
        (ulong, ulong) first = (3, 4), second = (3, 4);
        List<int> one = [.. Enumerable.Range(0, 20)], other = [.. one];
        one.Shuffle(ref first);
        other.Shuffle(ref second);
        Assert.Equal(one, other);
        Assert.NotEqual(Enumerable.Range(0, 20), one);
        // Shuffling with a state of one's own must leave the shared generator alone. Equal states
        // also end equal, so later draws would match too.
        Assert.Equal((state, first), (Rng.State, second));
        Assert.Throws<IndexOutOfRangeException>(() => new List<int>().RemoveRandom());
        Assert.Equal("b", new List<string> { "a", "b" }.SafeFind(text => text == "b"));
    }

    /// <summary>
    /// These countries differ from the expected output in different ways: German has a decimal
    /// comma, Swedish another minus sign, and Thai and Persian dates use other calendars.
    /// </summary>
    [Theory]
    [InlineData("de-DE")]
    [InlineData("sv-SE")]
    [InlineData("th-TH")]
    [InlineData("fa-IR")]
    public void Numbers_and_dates_look_alike_in_every_country(string country)
    {
        var own = CultureInfo.CurrentCulture;
        try
        {
            CultureInfo.CurrentCulture = new CultureInfo(country);
            // Starting the settings manager is what replaces the country's formats, also for
            // threads that start later.
            Roots.Start(core => core.globalSettingsManager = Roots.Template<GlobalSettingsManager>());
            Assert.Equal(("1,234.5", "-1.5"), (1234.5.ToString("n1"), (-1.5).ToString()));
            Assert.Equal(1234.5f, "1,234.5".ConvertToType<float>());
            var elsewhere = new Thread(() => Assert.Equal("0.5 2027-01-31", $"{0.5} {new DateTime(2027, 1, 31):yyyy-MM-dd}"));
            elsewhere.Start();
            elsewhere.Join();
        }
        finally
        {
            // Culture outlives the test, so other tests would inherit it without this.
            CultureInfo.CurrentCulture = own;
            CultureInfo.DefaultThreadCurrentCulture = null;
        }
    }

    [Fact]
    public void Places_in_the_world()
    {
        // A size of 1 at scale 2 reaches 1 from the centre. A point exactly on the side counts as
        // outside.
        var box = new SceneObject("Box").Add<BoxCollider>(box => box.Size = Vector3.One);
        box.Transform.LocalScale = new Vector3(2, 2, 2);
        Assert.True(CoreSharedUtils.IsInside(new Vector3(0.9f, 0, 0), box));
        Assert.False(CoreSharedUtils.IsInside(new Vector3(1, 0, 0), box));

        var node = new SceneObject("Node").Transform;
        Assert.Equal(180, node.AngleTo(new Vector3(0, -1, 0)), 0.01f);
        Assert.Equal(90, node.AngleTo(new Vector3(-1, 0, 0)), 0.01f);
        // A distance equal to the limit is not within it.
        Assert.False(CoreSharedUtils.WithinDistance(Vector3.Zero, Vector3.UnitX, 1));
    }
}
