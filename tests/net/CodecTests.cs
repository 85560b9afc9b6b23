/*
 * Checks how messages become text and come back, without a server. XtWriter turns values into
 * fields, XtFrame joins them into a frame and can compress it, FrameBuffer cuts incoming bytes
 * into frames at each zero byte, and XtReader takes the fields in turn. The tests follow that path
 * and also feed in counts and sizes that must be refused.
 */
using System.Numerics;
using System.Text;
using System.Text.Json.Nodes;

namespace Tamsel.Net.Tests;

public class CodecTests
{
    private static XtWriter Writer() => new(XtCmd.RoomJoin);

    /// <summary>
    /// Puts two leading fields before the given ones, which the reader skips by starting at
    /// FirstField. A % at the end adds an empty last field.
    /// </summary>
    private static XtReader Read(string fields) => new(["x", "-1", .. fields.Split('%')], XtReader.FirstField);

    /// <summary>
    /// The expected texts are split at spaces, so no value may contain one. Floats keep seven
    /// digits: 12.3456789 becomes 12.34568. Bytes and vectors take one field for each part, and
    /// arrays are written without a count. JSON escapes % and the zero character, which would
    /// otherwise end the field or the frame.
    /// </summary>
    public static TheoryData<INetMessageWriter, string> Fields => new()
    {
        { Writer().WriteInt(-7).WriteUInt(uint.MaxValue).WriteLong(long.MinValue), "-7 4294967295 -9223372036854775808" },
        { Writer().WriteFloat(0.1f).WriteFloat(12.3456789f).WriteFloat(1e-5f).WriteFloat(12345678)
            .WriteDouble(0.1), "0.1 12.34568 1E-05 1.234568E+07 0.1" },
        { Writer().WriteBool(true).WriteBool(false).WriteBytes([0, 255]), "1 0 0 255" },
        { Writer().WriteVector3(new Vector3(1, -2, 0.5f)).WriteQuaternion(Quaternion.Identity), "1 -2 0.5 0 0 0 1" },
        { Writer().WriteJson(new JsonObject { ["a"] = "5%\0" }), "{\"a\":\"5\\u0025\\u0000\"}" },
        { Writer().WriteArray(["a", "b"]).WriteArray([1, 2]), "a b 1 2" },
    };

    [Theory, MemberData(nameof(Fields))]
    public void Values_are_written_as_text_and_read_back(INetMessageWriter written, string texts) => Assert.Equal(texts.Split(' '), written.Data);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Any_text_reaches_the_server_in_one_field(bool compressed)
    {
        // Holds what could break a frame: the separator %, XML marks, quotes, a line break, a
        // character of four bytes and a zero.
        string typed = "50% <b>&amp; ]]> \"'\n🦊\0end";
        var command = Writer().WriteString(typed).WriteJson(new JsonObject { ["text"] = typed }).WriteString("next");
        var text = new StringBuilder();
        XtFrame.AppendRequest(text, XtFrame.Extension, command.Cmd, command.Data, -1, noReset: true);
        string frame = compressed ? XtFrame.Compress(text.ToString()) : text.ToString();

        string? arrived = null;
        new FrameBuffer().Add([.. Encoding.UTF8.GetBytes(frame), 0], whole => arrived = whole);
        var read = XtFrame.ReadRequest(XtFrame.Unpack(arrived!, 10_000), out bool noReset)!;
        Assert.Equal(("rj", true), (read.Cmd, noReset));
        // Plain text loses its zero character on the way, while JSON keeps it as an escape.
        Assert.Equal(typed.Replace("\0", ""), XtText.FromField(read.ReadString()));
        Assert.Equal(typed, (string)read.ReadJson()!["text"]!);
        // A stray % in either text would have shifted the fields, and this one would not be next.
        Assert.Equal("next", read.ReadString());
        Assert.False(read.HasNext);
    }

    [Fact]
    public void A_reader_takes_its_fields_in_turn()
    {
        // The 5 comes before two pairs, which are four fields, so it counts itself too. The 3
        // before x, y and z counts only the texts. Peeking leaves the cursor where it is, and
        // 86400 seconds are one day after the start of 1970.
        var read = Read("5%a%1%b%2%c%86400%3%x%y%z%true%0%");
        Assert.Equal(new Dictionary<string, string> { ["a"] = "1", ["b"] = "2" }, read.ReadDictionaryStringArray());
        Assert.Equal("c", read.PeekString());
        Assert.Equal("c", read.ReadString());
        Assert.Equal(new DateTime(1970, 1, 2), read.ReadOrlenneTimeSeconds());
        Assert.Equal(["x", "y", "z"], read.ReadStringArray());
        Assert.True(read.PeekBool());
        Assert.True(read.ReadSuccess());
        Assert.False(read.ReadBool());
        Assert.Equal("", read.ReadString());
        Assert.False(read.HasNext);
        Assert.Contains("(99/", Assert.Throws<IndexOutOfRangeException>(() => read.SetCursor(99)).Message);
    }

    [Theory]
    [InlineData("2000000000%a")] // would ask for 16 GB
    [InlineData("-1%a")]
    [InlineData("x")]
    public void Impossible_counts_are_refused(string fields) => Assert.Throws<FormatException>(() => Read(fields).ReadStringArray());

    [Fact]
    public void Frames_are_the_same_however_the_bytes_arrive()
    {
        // The cut also falls inside the characters of four bytes, and at both ends, where one part
        // is empty. Two zeros in a row make an empty frame, and "rest" is held back because no
        // zero follows it.
        byte[] bytes = Encoding.UTF8.GetBytes("one\0🦊🐱\0\0last\0rest");
        for (int cut = 0; cut <= bytes.Length; cut++)
        {
            var frames = new List<string>();
            var buffer = new FrameBuffer();
            buffer.Add(bytes.AsSpan(0, cut), frames.Add);
            buffer.Add(bytes.AsSpan(cut), frames.Add);
            Assert.Equal(["one", "🦊🐱", "", "last"], frames);
        }
    }

    [Fact]
    public void A_small_frame_cannot_unpack_to_a_huge_one()
    {
        string bomb = XtFrame.Compress(new string('a', 1 << 20));
        // The frame is small when it arrives, so only the limit on the unpacked size can stop its
        // 1,048,576 characters.
        Assert.True(bomb.Length < 100_000);
        Assert.Throws<InvalidDataException>(() => XtFrame.Unpack(bomb, 500_000));
    }
}
