/*
 * Checks the recorder of films, its encoder and the choice of a file name. The recorder is fed
 * with sound through Process and with pictures through Commit, and Finish returns the path of the
 * file. The test then reads the file as an MP4: Boxes walks through its outermost parts, and
 * Number picks single counts out of its tables. The encoder is also run alone, and its bits are
 * compared with a stored hash.
 */
using System.Buffers.Binary;
using System.Text;

namespace Tamsel.Engine.Tests;

public class MovieTests
{
    [Fact]
    public async Task A_film_has_its_pictures_and_its_sound()
    {
        var now = TimeSpan.Zero;
        using var film = new MovieRecorder(Path.GetTempPath(), 32, 16, clock: () => now);
        // The clock stands still here. Only five blocks of sound are delivered in this test, so
        // nearly all of the 100 packets expected below must come from the filled gap.
        for (int i = 0; i < 3; i++)
        {
            ((IMixEffect)film).Process(new float[2 * 960], 2);
            film.Commit(new MovieRecorder.Frame(new byte[32 * 16 * 4], i * 0.04));
        }
        // For two seconds, the machine is too busy to deliver sound. The film fills the gap with silence.
        now = TimeSpan.FromSeconds(2);
        for (int i = 0; i < 2; i++)
            ((IMixEffect)film).Process(new float[2 * 960], 2);
        string file = await film.Finish();
        byte[] data = File.ReadAllBytes(file);
        File.Delete(file);
        var boxes = Boxes(data);
        Assert.Equal(["ftyp", "mdat", "moov"], boxes.Select(static box => box.Name));
        // Latin-1 makes one character of each byte, so a position in the text is also one in the
        // data. In a stsz table, 4 bytes of version and flags and 4 of a common size come before
        // the count, hence the 8. The first such table belongs to the pictures, the last one to
        // the sound.
        string all = Encoding.Latin1.GetString(data);
        // The counts of pictures and of packets with sound.
        Assert.Equal((3, 100), (Number(all, data, "stsz", 8), Number(all, data, "stsz", 8, last: true)));
        // Players can start at the first picture only.
        Assert.Equal((1, 1), (Number(all, data, "stss", 4), Number(all, data, "stss", 8)));
    }

    /// <summary>The number was written down when players of films showed exactly this picture.</summary>
    [Fact]
    public void Pictures_are_compressed_as_players_of_films_expect_it()
    {
        const int Width = 72, Height = 56;
        var encoder = new FilmEncoder(Width, Height, 30, 1_000_000, 5);
        var bits = new List<byte>();
        double worst = 0;
        for (int i = 0; i < 12; i++)
        {
            byte[] pixels = new byte[Width * Height * 4];
            for (int at = 0; at < pixels.Length; at++)
            {
                int x = at / 4 % Width + i * 2, y = at / 4 / Width - i;
                // A smooth pattern with values from 38 to 218, which moves by two columns and one
                // row with each picture. The term at % 4 shifts it for each byte of a pixel.
                pixels[at] = (byte)(128 + 90 * Math.Sin(x / 5.0 + at % 4) * Math.Cos(y / 7.0));
            }
            foreach (byte[] unit in encoder.Encode(pixels).Units)
                bits.AddRange(unit);
            var wanted = new FilmPicture(Width, Height);
            var made = encoder.LastPicture.Bytes;
            wanted.Fill(pixels, Width, Height, 0, wanted.Height);
            double sum = 0;
            for (int at = 0; at < made.Length; at++)
                sum += Math.Abs(made[at] - wanted.Bytes[at]);
            // The mean difference of a byte, taken from the worst of the twelve pictures, so that
            // good ones cannot hide a bad one.
            worst = Math.Max(worst, sum / made.Length);
        }
        Assert.InRange(worst, 0, 4);
        // These are the first 8 bytes of the hash over all units in their order. Any changed bit
        // fails here, even if the pictures stay close enough for the check above.
        Assert.Equal("71A47ECD473B4CC3", Convert.ToHexString(System.Security.Cryptography.SHA256.HashData([.. bits]))[..16]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_film_that_is_thrown_away_or_has_no_picture_leaves_no_file(bool isFinished)
    {
        string[] Films() => Directory.GetFiles(Path.GetTempPath(), "film-*.mp4");
        // The folder is shared with other programs, so only films that are new since this moment
        // count.
        var before = Films();
        var film = new MovieRecorder(Path.GetTempPath(), 32, 16);
        if (isFinished)
            Assert.Empty(await film.Finish());
        else
            film.Dispose();
        // The file may vanish a little after the call has returned, so the test looks again for up
        // to 100 * 50 ms, which is 5 seconds.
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
            // A length of 1 means that the real one follows the name as a number of 64 bits.
            // Either length includes the header, so adding it leads to the next box.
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

    [Fact]
    public void A_film_replaces_no_other_one_unasked()
    {
        string party = Path.Combine(Directory.CreateTempSubdirectory("tamsel-test-").FullName, "party");
        Assert.Equal(party + ".mp4", FileDialogs.WithExtension(party, "mp4"));
        File.WriteAllText(party + ".mp4", "");
        Assert.Equal(party + "_1.mp4", FileDialogs.WithExtension(party, "mp4"));
        // With the extension, the dialog has asked.
        Assert.Equal(party + ".mp4", FileDialogs.WithExtension(party + ".mp4", "mp4"));
    }
}
