/*
 * Feeds small texts to the readers of rows, dates, durations and components and compares what
 * comes out, without starting the charts. FieldJson fills the date and duration types from JSON,
 * and those then answer questions about a given time; DefJson fills an existing BaseDef. The dates
 * to check are passed in and parsed with the invariant culture, so neither the clock nor the
 * machine's language changes a result.
 */
using System.Globalization;

namespace Tamsel.Data.Tests;

/// <summary>Tests of rows, dates and components that need no database.</summary>
public class RuleTests : GameTest
{
    /// <summary>
    /// Quotes protect commas and are dropped, even when doubled, and backticks become double
    /// quotes. A comma at the end opens one more, empty cell, while a cell whose quote never closes
    /// is left out.
    /// </summary>
    [Theory]
    [InlineData("1,Hat,{}", "1|Hat|{}")]
    [InlineData("1,\"a, b\"c,{`x`:1}", "1|a, bc|{\"x\":1}")]
    [InlineData("1,a\"\"b,", "1|ab|")]
    [InlineData("", "")]
    [InlineData("1,\"never closed, 2", "1")]
    public void Rows_are_cut_at_commas_outside_quotes(string line, string cells)
    {
        var found = new List<string>();
        ChartRow.Read(line, found);
        Assert.Equal(cells, string.Join('|', found));
    }

    /// <summary>
    /// The year is ignored unless _ignoreYear is false. An end date counts to the end of its day, a
    /// missing start sets no limit, and an unreadable start keeps the window closed. With
    /// _repeatMode 4 a Saturday is open and a Monday closed, also inside a yearly period; with 2
    /// the window opens again seven days after its start; with 0 it is closed the day after its
    /// start.
    /// </summary>
    [Theory]
    // A yearly period may start in one year and end in the next.
    [InlineData("""{"_dateStart":"2019-12-20","_dateEnd":"2020-01-05"}""", "2031-01-02", true)]
    [InlineData("""{"_dateStart":"2019-12-20","_dateEnd":"2020-01-05"}""", "2031-01-06", false)]
    [InlineData("""{"_dateStart":"February 1, 2019","_dateEnd":"2/28/2019"}""", "2024-02-28 23:59", true)]
    [InlineData("""{"_ignoreYear":false,"_dateEnd":"March 31, 2021"}""", "2021-03-31 23:00", true)]
    [InlineData("""{"_ignoreYear":false,"_dateEnd":"March 31, 2021"}""", "2021-04-01", false)]
    [InlineData("""{"_dateStart":"soon"}""", "2021-04-01", false)]
    [InlineData("""{"_repeatMode":4}""", "2026-07-18", true)] // a Saturday
    [InlineData("""{"_repeatMode":4}""", "2026-07-20", false)]
    [InlineData("""{"_repeatMode":2,"_dateStart":"2026-07-20"}""", "2026-07-27", true)]
    [InlineData("""{"_repeatMode":4,"_dateStart":"2026-12-01","_dateEnd":"2026-12-31"}""", "2027-12-04", true)]
    [InlineData("""{"_repeatMode":4,"_dateStart":"2026-12-01","_dateEnd":"2026-12-31"}""", "2027-12-06", false)]
    [InlineData("""{"_repeatMode":0,"_ignoreYear":false,"_dateStart":"2026-07-20"}""", "2026-07-21", false)]
    public void Windows_of_dates_open_and_close(string window, string time, bool open) =>
        Assert.Equal(open, FieldJson.Read<ChartDate>(window).IsDateTimeAvailable(DateTime.Parse(time, CultureInfo.InvariantCulture)));

    /// <summary>
    /// The returned end is exclusive: an _dateEnd of 6 January gives 7 January. Outside a period
    /// the latest one that has begun is returned, so June 2031 gives the turn from December 2030.
    /// An end on 28 February takes in the 29th of a leap year and gives 1 March. A weekend is cut
    /// at _dateStart: starting on Sunday 19 July, it lasts that one day.
    /// </summary>
    [Theory]
    [InlineData("""{"_dateStart":"2026-12-01","_dateEnd":"2027-01-06"}""", "2027-01-03", "2026-12-01", "2027-01-07")]
    [InlineData("""{"_dateStart":"2026-12-01","_dateEnd":"2027-01-06"}""", "2030-12-24", "2030-12-01", "2031-01-07")]
    [InlineData("""{"_dateStart":"2026-12-01","_dateEnd":"2027-01-06"}""", "2031-06-01", "2030-12-01", "2031-01-07")]
    [InlineData("""{"_dateStart":"2026-02-01","_dateEnd":"2026-02-28"}""", "2028-02-29", "2028-02-01", "2028-03-01")]
    [InlineData("""{"_ignoreYear":false,"_dateStart":"2026-01-05"}""", "2031-06-01", "2026-01-05", "")]
    [InlineData("""{"_repeatMode":4}""", "2026-07-19", "2026-07-18", "2026-07-20")]
    [InlineData("""{"_repeatMode":4,"_dateStart":"2026-07-19","_dateEnd":"2026-07-31"}""", "2026-07-19", "2026-07-19", "2026-07-20")]
    [InlineData("""{"_repeatMode":2,"_dateStart":"2026-07-20"}""", "2027-07-26", "2027-07-26", "2027-07-27")]
    [InlineData("{}", "2026-07-19", "", "")]
    public void Periods_that_come_back_begin_and_end_each_time(string window, string time, string start, string end)
    {
        static DateTime Read(string date) => DateTime.Parse(date, CultureInfo.InvariantCulture);
        var turn = FieldJson.Read<ChartDate>(window).Period!.LatestTurn(Read(time));
        // An empty text in the test data stands for null, a side without a limit.
        Assert.Equal((start.Length > 0 ? Read(start) : null, end.Length > 0 ? Read(end) : (DateTime?)null), turn);
    }

    /// <summary>
    /// A number is followed by one unit letter whose case matters: m is minutes, M is months.
    /// Whatever follows the unit is ignored. An unknown unit or a missing number discards the whole
    /// value, so 3x becomes 1 hour and not 3.
    /// </summary>
    [Theory]
    [InlineData("15m", 15, ChartDurationType.Minute)]
    [InlineData("2M", 2, ChartDurationType.Month)]
    [InlineData("45mX", 45, ChartDurationType.Minute)]
    [InlineData("3x", 1, ChartDurationType.Hour)]
    [InlineData("h", 1, ChartDurationType.Hour)]
    public void Durations_have_a_short_form(string text, int value, ChartDurationType type)
    {
        var duration = FieldJson.Read<ChartDuration>($$"""{"_serializedDuration":"{{text}}"}""");
        Assert.Equal((value, type), (duration._durationValue, duration._durationType));
        // Only the values that were reset log an error; the others are written back in their short
        // form, 45mX as 45m.
        if (text is "3x" or "h")
            ExpectError("resetting to default!");
        else
            Assert.Contains($"\"{text.TrimEnd('X')}\"", FieldJson.Write(duration));
    }

    [Fact]
    public void Components_are_read_up_to_the_first_unknown_one_whatever_their_texts_hold()
    {
        var def = new BaseDef { defID = "7", defName = "Odd" };
        // The first text holds braces and a property name, which must not be taken for structure,
        // and the second component names its class after its data. Reading stops at Reset, so the
        // valid UniqueDefComponent behind it is not added.
        DefJson.Read("""
            {"templateClass":"ItemTemplate","components":[
              {"componentClass":"StringDefComponent","componentJSON":{"stringValue":"}} \"componentJSON\" {"}},
              {"componentJSON":{"itemType":111},"componentClass":"ItemDefComponent"},
              {"componentClass":"Reset","componentJSON":{}},
              {"componentClass":"UniqueDefComponent","componentJSON":{}}]}
            """, def);
        Assert.Equal("}} \"componentJSON\" {", def.GetComponent<StringDefComponent>()!.stringValue);
        Assert.Equal(ItemType.Dye, def.GetComponent<ItemDefComponent>()!.itemType);
        Assert.False(def.HasComponent<UniqueDefComponent>());
        // Stored data can't create objects of other classes.
        ExpectError("#Def# Null Instance Reset in Odd - 7");
        Assert.Null(Objects.First<Reset>());
    }

    [Fact]
    public void Templates_know_their_components()
    {
        // An unknown name and an empty one give two different placeholder templates, so callers
        // can tell them apart and needn't check for null.
        Assert.Equal("MissingTemplate", PropertyEditor.GetChartTemplate("Nothing").templateType.Name);
        Assert.Equal("NoTemplate", PropertyEditor.GetChartTemplate("").templateType.Name);
        // The order of the component types is compared too.
        Assert.Equal([typeof(ItemDefComponent), typeof(LocalizedNameDefComponent), typeof(QuantityItemDefComponent), typeof(Icon2DDefComponent)],
            PropertyEditor.GetChartTemplate("CurrencyTemplate").defComponentTypes);
        Assert.Contains("Availability/Available Now", PropertyEditor.ChartDefComponentSearchMethods().Keys);
        string format = new ItemTemplate().BuildFormat();
        Assert.StartsWith("ItemDefComponent itemDefComponent\nItemType itemType\n", format);
        Assert.Equal(32, new ItemTemplate().LocalFormatHash.Length);
    }
}
