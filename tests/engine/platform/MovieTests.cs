using System.Buffers.Binary;
using System.Text;

namespace Tamsel.Engine.Tests;

public class MovieTests
{
    [Fact]
    public async Task A_film_has_its_pictures_and_its_sound()
    {
        using var film = new MovieRecorder(Path.GetTempPath());
        for (int i = 0; i < 3; i++)
        {
            ((IMixEffect)film).Process(new float[2 * 512], 2);
            film.Commit(new MovieRecorder.Frame(new byte[16 * 8 * 4], 16, 8, i * 0.04));
        }
        string file = await film.Finish();
        byte[] data = File.ReadAllBytes(file);
        File.Delete(file);
        var boxes = Boxes(data);
        Assert.Equal(["ftyp", "mdat", "moov"], boxes.Select(static box => box.Name));
        string all = Encoding.Latin1.GetString(data);
        // The counts of pictures and of samples.
        Assert.Equal((3, 3 * 512), (Number(all, data, "stsz", 8), Number(all, data, "stsz", 8, last: true)));
        int first = Number(all, data, "co64", 12), jpeg = 0xFFD8;
        Assert.Equal(jpeg, data[first] << 8 | data[first + 1]);
    }

    [Fact]
    public async Task A_film_that_is_thrown_away_leaves_no_file()
    {
        string[] Films() => Directory.GetFiles(Path.GetTempPath(), "film-*.mov");
        var before = Films();
        var film = new MovieRecorder(Path.GetTempPath());
        film.Dispose();
        for (int i = 0; i < 100 && Films().Except(before).Any(); i++)
            await Task.Delay(50, TestContext.Current.CancellationToken);
        Assert.Empty(Films().Except(before));
    }

    private static List<(string Name, long Length)> Boxes(byte[] data)
    {
        List<(string, long)> boxes = [];
        for (long at = 0; at < data.Length;)
        {
            long length = BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan((int)at));
            if (length == 1)
                length = BinaryPrimitives.ReadInt64BigEndian(data.AsSpan((int)at + 8));
            boxes.Add((Encoding.ASCII.GetString(data, (int)at + 4, 4), length));
            at += length;
        }
        return boxes;
    }

    /// <param name="at">How many bytes after the name the number stands.</param>
    private static int Number(string text, byte[] data, string name, int at, bool last = false) => BinaryPrimitives.ReadInt32BigEndian(
        data.AsSpan((last ? text.LastIndexOf(name, StringComparison.Ordinal) : text.IndexOf(name, StringComparison.Ordinal)) + 4 + at));
}
