/*
 * Builds small content folders and opens the result with the engine's loading calls, to check what
 * goes into which bundle and how loaded assets are shared, fail and end. A typical test writes
 * XML, builds, opens a bundle and compares object identity or field values, because repeated loads
 * of one asset must give one object. The tests of incremental builds read the builder's log
 * instead, or tamper with the state.json that it keeps in a cache folder beside the output.
 * WriteThree supplies the content that several tests start from.
 */
using System.IO.Compression;
using Tamsel.Protocol;

namespace Tamsel.Builder.Tests;

public sealed class BundleTests : ContentTest
{
    /// <summary>
    /// Writes ten files, a number that Only_what_changed_is_built_again counts on. A and B refer to
    /// each other and share one recipe. The scene Start reaches A, and through it B, while no scene
    /// leads to C. The recipe "own" is used by both C and the bundle Globals/Set.
    /// </summary>
    private void WriteThree()
    {
        Write("shared.xml", "<Recipe amount=\"7\"/>");
        Write("own.xml", "<Recipe amount=\"8\"/>");
        Write("A.xml", """<Template><Object name="A"><Everything recipe="shared" template="B"/></Object></Template>""");
        Write("B.xml", """<Template><Object name="B"><Everything recipe="shared" template="A"/></Object></Template>""");
        Write("C.xml", """<Template><Object name="C"><Everything recipe="own"/></Object></Template>""");
        Write("Meadow.xml", """<Scene bundle="Levels/Meadow"><Object name="Land"><Everything recipe="shared"/></Object></Scene>""");
        Write("Start.xml", """<Scene><Object name="Door"><Everything recipe="shared" template="A"/></Object></Scene>""");
        Write("project.xml", """<Project bundles="items"/>""");
        Write("items/likes.xml", "<Recipe amount=\"1\"/>");
        Write("Set.xml", """<Bundle bundle="Globals/Set" assets="items/likes own"/>""");
    }

    [Fact]
    public void Assets_are_shared_and_live_while_something_refers_to_them()
    {
        WriteThree();
        BuildAndOpen();
        // Start refers to A and A to B, so both are found by name. Nothing refers to C, so it can
        // be had from its own bundle but not from Assets.
        Assert.True(Assets.Exists("shared") && Assets.Exists("B") && Assets.Exists("A") && !Assets.Exists("C"));
        var a = Assets.Load<Everything>("A")!;
        // A and B form a circle. The loader must hand out the A that it is still making, or it
        // would build a second one or never end.
        Assert.Same(a, a.template!.template);
        Assert.Same(a.recipe, a.template.recipe);

        var bundle = OpenBundle("C");
        var c = bundle.Load<SceneObject>("assets/bundledassets/C/C.template")!;
        Assert.Equal(8, c.Get<Everything>()!.recipe!.amount);
        // The spelled-out path and the listed name must lead to one object.
        Assert.Same(c, bundle.Load<SceneObject>(bundle.AssetNames[0]));

        var set = OpenBundle("Globals/Set");
        Assert.Equal(["assets/bundledassets/Globals/Set/likes.asset", "assets/bundledassets/Globals/Set/own.asset"], set.AssetNames);
        Assert.Equal(1, set.Load<Recipe>(set.AssetNames[0])!.amount);

        // Nothing holds the recipe any more once Forget returns, so the unloading must let the
        // collector take it.
        var weak = Forget();
        Assets.UnloadUnused(collectFirst: true);
        Assert.False(weak.IsAlive);

        // Without its assets, only the bundle goes: the object c lives on, but further loads from
        // the bundle give null and an error.
        bundle.Unload(withAssets: false);
        Assert.True(c.Exists());
        Assert.Null(bundle.Load<SceneObject>(bundle.AssetNames[0]));
        ExpectError("after it had been unloaded");

        bundle = OpenBundle("C");
        c = bundle.Load<SceneObject>(bundle.AssetNames[0])!;
        // With its assets, the loaded objects are destroyed too, so c no longer exists although
        // the variable still refers to it.
        bundle.Unload(withAssets: true);
        Assert.False(c.Exists());

        // The load stands in a method of its own, so that no local or temporary value of the test
        // keeps the recipe alive. Otherwise weak.IsAlive could stay true.
        static WeakReference Forget() => new(Assets.Load<Recipe>("items/likes"));
    }

    [Fact]
    public void Two_builds_of_the_same_content_give_the_same_files()
    {
        WriteThree();
        var first = BuildAnew();
        Assert.Contains("packs/tgz_1.bundle", first.Keys);
        Assert.Equal(first, BuildAnew());

        // One header for each bundle, and nothing else: further headers would contain the number of the process that wrote the pack.
        using var pack = new GZipStream(File.OpenRead(Path.Combine(Output, "packs", "tgz_1.bundle")), CompressionMode.Decompress);
        using var tar = new MemoryStream();
        pack.CopyTo(tar);
        const int Block = 512;
        var sizes = Directory.GetFiles(Path.Combine(Output, "bundles")).Select(file => new FileInfo(file).Length);
        // In a tar, each file takes a header of 512 bytes plus its content rounded up to whole
        // blocks, and two empty blocks end the archive. A bundle of 1000 bytes thus counts 512 +
        // 1024 = 1536. A single further header would make the length differ.
        Assert.Equal(sizes.Sum(size => Block + (size + Block - 1) / Block * Block) + 2 * Block, tar.Length);

        // Deletes the parent folder of the output, and with it the cached state, so that the
        // second build can't just keep what the first one made. The result maps relative paths to
        // content hashes, so a missing, additional or differing file fails the comparison.
        SortedDictionary<string, string> BuildAnew()
        {
            if (Directory.Exists(Output))
                Directory.Delete(Path.GetDirectoryName(Output)!, recursive: true);
            string log = Build(out bool good);
            Assert.True(good, log);
            return new(Directory.GetFiles(Output, "*", SearchOption.AllDirectories)
                .ToDictionary(file => Path.GetRelativePath(Output, file), ContentHash.OfFile));
        }
    }

    [Fact]
    public void Bundles_assets_and_scenes_load_in_the_background()
    {
        WriteThree();
        BuildAndOpen();
        var opening = Bundle.OpenAsync(Path.Combine(Output, "bundles", "levels_meadow.bundle"));
        // The bundle has to be open before the scene is asked for, since the scene comes out of
        // it.
        Frames(2);
        Assert.Equal(["Meadow"], opening.Result!.SceneNames);
        var operation = Scenes.Load("Meadow", beside: true, inBackground: true);
        Frames(3);
        Assert.Equal(7, operation.Scene!.Roots[0].Get<Everything>()!.recipe!.amount);
        // Closing the bundle takes away the chance to load the scene again, but leaves the loaded
        // scene alone.
        opening.Result.Unload(withAssets: false);
        Assert.False(Scenes.CanLoad("Meadow"));
        Assert.True(operation.Scene.Roots[0].Exists());

        var loading = Assets.LoadAsync<Recipe>("shared");
        // A request isn't over at once, even if the asset is in memory already: its result arrives
        // with a frame.
        Assert.False(loading.IsOver);
        Frames();
        // The scene from the other bundle has already loaded this recipe, so the request must give
        // the same object and no second copy.
        Assert.Same(operation.Scene.Roots[0].Get<Everything>()!.recipe, loading.Result);
        // A wrong type doesn't throw: the request ends as failed and the error is logged.
        var wrong = Assets.LoadAsync<Everything>("shared");
        Frames();
        Assert.True(wrong is { IsOver: true, HasFailed: true });
        ExpectError("\"shared\" was asked for as a Everything, but it holds Recipe.");
    }

    [Fact]
    public void Damage_is_told_and_leaves_the_rest_running()
    {
        WriteThree();
        BuildAndOpen();
        string file = Path.Combine(Output, "bundles", "c.bundle");
        byte[] whole = File.ReadAllBytes(file);
        // The fixed seed makes each run damage the same bytes, so a failure can be repeated.
        var random = new Random(5);
        for (int i = 0; i < 300; i++)
        {
            // Every third file is cut to a random length, from 0 bytes to one less than the whole.
            // The others keep their length. Both are copies, because the hits below write into the
            // array and the next round needs the whole bytes again.
            byte[] damaged = i % 3 == 0 ? whole[..random.Next(whole.Length)] : [.. whole];
            // Up to three bytes change in cut files too. The XOR value is at least 1, so a hit
            // does change its byte. An empty file has no byte to hit and would fail at the index.
            for (int hits = 0; hits < 3 && damaged.Length > 0; hits++)
                damaged[random.Next(damaged.Length)] ^= (byte)random.Next(1, 256);
            File.WriteAllBytes(file, damaged);
            if (Bundle.Open(file) is not { } bundle)
            {
                ExpectError("Bundle \"c.bundle\" cannot be opened: ");
                continue;
            }
            // Damage may spare what is read here, so a bundle that opens and loads is fine. But if
            // the load gives null, there must be an error that says so.
            if (bundle.AssetNames.Count > 0 && bundle.Load<SceneObject>(bundle.AssetNames[0]) is null)
                ExpectError("cannot be read: ");
            bundle.Unload(withAssets: true);
        }
        File.Delete(file);
        Assert.Null(Bundle.Open(file));
        ExpectError("cannot be opened");
        // Other bundles still work after all the failures.
        Assert.NotNull(Assets.Load<SceneObject>("A"));
        Assert.Null(Assets.Load<SceneObject>("../A"));
        ExpectError("There is no asset \"../A\"");
    }

    /// <summary>
    /// The story that A uses goes into A's bundle and gets none of its own. A file that nothing
    /// uses brings a warning, not an error, and is still packed by itself.
    /// </summary>
    [Fact]
    public void Side_files_are_packed_once_and_unused_ones_are_named()
    {
        Write("A.xml", """<Template><Object><Everything story="story.txt"/></Object></Template>""");
        Write("story.txt", "x");
        Write("old.txt", "x");
        string log = Build(out bool good);
        Assert.True(good);
        Assert.Contains("warning: Nothing uses old.txt.", log);
        Assert.Equal(["a.bundle", "old.bundle"], Directory.GetFiles(Path.Combine(Output, "bundles")).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void Only_what_changed_is_built_again()
    {
        WriteThree();
        Assert.Contains("10 of 10 files built", Build(out bool good));
        Assert.True(good);
        // With no change, the build says nothing at all.
        Assert.Equal("", Build(out good));
        Write("own.xml", "<Recipe amount=\"9\"/>");
        // One source file is built, but two archives are written: a recipe that several bundles
        // use costs more than its own file.
        Assert.Contains("1 of 10 files built, 2 archives written", Build(out good));

        // If a file is deleted, files that refer to it report an error in every build until that is fixed.
        Delete("own.xml");
        // In the second round nothing has changed since the last build, yet the error has to come
        // again.
        for (int i = 0; i < 2; i++)
        {
            Assert.Contains("assets/C.xml:1: There is no asset \"own\".", Build(out good));
            Assert.False(good);
        }
        Write("own.xml", "<Recipe/>");
        Write("A.xml", "<Template><Object><Everything/></Object></Template>");
        // The two files are the restored own.xml and the changed A.xml. C.xml, which had reported
        // the error, isn't counted.
        Assert.Contains("2 of 10 files built", Build(out good));
        Assert.True(good);

        // Ids that differ only in upper and lower case clash. Scenes go by their file name alone,
        // so a second Start in another folder clashes too.
        Write("a.xml", "<Recipe/>");
        Write("other/Start.xml", "<Scene/>");
        Assert.Contains("It has the same id as \"A.xml\"", Build(out good));
        Delete("a.xml");
        Assert.Contains("There is a scene \"Start\" already: Start.xml", Build(out good));
    }

    [Fact]
    public void What_a_killed_build_has_written_is_built_again()
    {
        WriteThree();
        BuildAndOpen();
        string state = Path.Combine(Path.GetDirectoryName(Output)!, "cache", "state.json");
        var (text, time) = (File.ReadAllText(state), File.GetLastWriteTimeUtc(state));
        Write("own.xml", "<Recipe amount=\"9\"/>");
        Build(out _);

        // A build writes its state last, so a killed one leaves the old state.
        File.WriteAllText(state, text);
        File.SetLastWriteTimeUtc(state, time);
        // The source now agrees with the old state again, but the bundles on disk were written
        // with 9. A build that trusted the state would skip the file, and C would load 9 instead
        // of 8.
        Write("own.xml", "<Recipe amount=\"8\"/>");
        BuildAndOpen();
        var bundle = OpenBundle("C");
        Assert.Equal(8, bundle.Load<SceneObject>(bundle.AssetNames[0])!.Get<Everything>()!.recipe!.amount);
    }

    [Fact]
    public void Classes_and_fields_that_the_program_lost_are_stepped_over()
    {
        Write("A.xml", """<Template><Object name="A"><Everything whole="5" number="3"/><Companion/><Everything whole="6"/></Object></Template>""");
        BuildAndOpen();
        var archive = new Archive(Path.Combine(Output, "bundles", "a.bundle"));
        // Latin1 turns each byte into one character and back, so the binary data survives the
        // replacing. Both new names are as long as the old ones, which keeps lengths and positions
        // in the record valid.
        string data = System.Text.Encoding.Latin1.GetString(archive.Read("A.data")).Replace("Tests.Companion", "Tests.Companiox")
            .Replace("number", "nunber");
        var reader = new RecordReader(System.Text.Encoding.Latin1.GetBytes(data), [], (_, _) => null, "A");
        reader.Create();
        reader.Fill();
        ExpectError("this program has no class \"Tamsel.Builder.Tests.Companiox\"");
        var root = Assert.IsType<SceneObject>(reader.Exports[0].Object);
        // The 6 comes after the unknown class, so this proves that the reader finds its place
        // again behind the skipped object.
        Assert.Equal([5, 6], root.Components.OfType<Everything>().Select(it => it.whole));
        // The first Everything was written with number 3. Its field isn't recognised, so it keeps
        // 1.5, the value it has without the content.
        Assert.Equal(1.5f, root.Get<Everything>()!.number);
    }

    [Fact]
    public void A_class_that_breaks_costs_only_its_own_objects()
    {
        WriteThree();
        Write("D.xml", """
            <Template><Object name="D"><Everything recipe="shared"/><Fragile fault="broken by its fields"/><Fragile fault="load"/></Object></Template>
            """);
        BuildAndOpen();
        var bundle = OpenBundle("D");
        var root = bundle.Load<SceneObject>(bundle.AssetNames[0])!;
        ExpectError("D: the Fragile of D could not take its fields: broken by its fields");
        // The template writes no recipe for the second Fragile, yet it must end up with the shared
        // object, although the Fragile before it failed.
        Assert.Same(root.Get<Everything>()!.recipe, ((Fragile)root.Components[3]).recipe);
        bundle.Unload(withAssets: true);

        Fragile.Breaks = true;
        bundle = OpenBundle("D");
        root = bundle.Load<SceneObject>(bundle.AssetNames[0])!;
        // The switch is static, so it is turned off before the checks: a failed check then can't
        // leave it on for other tests.
        Fragile.Breaks = false;
        ExpectError("D: a Fragile cannot be made: broken when made");
        ExpectError("D: a Fragile cannot be made: broken when made");
        // Both Fragiles are left out, while the Everything and the component in front of it stay.
        // That first one is also why the second Fragile has index 3 above.
        Assert.Equal(2, root.Components.Count);
    }

    [Fact]
    public void Many_requests_at_once_make_each_asset_once_and_finish_it_on_the_main_thread()
    {
        // The 40 assets form a chain: each names the next one, and slow/39 names none. No scene
        // refers to them, so the project file ships the folder.
        for (int i = 0; i < 40; i++)
            Write($"slow/{i}.xml", $"""<Slow size="{i % 4}" next="{(i < 39 ? $"slow/{i + 1}" : "")}"/>""");
        Write("project.xml", """<Project shipped="slow"/>""");
        Assert.True(Build(out bool good) is not null && good);
        // Worker threads load assets only in a windowed or offscreen engine, not in a headless one.
        GameLoop.Stop();
        GameLoop.Start(new LoopOptions { Offscreen = true, ContentFolder = Output });
        Slow.Made = 0;
        // The requests overlap heavily, because request i needs everything from i to 39. If each
        // made its own objects, 40 + 39 + ... + 1 = 820 would be made instead of 40.
        var requests = Enumerable.Range(0, 40).Select(i => Assets.LoadAsync<Slow>($"slow/{i}")).ToList();
        // This load can't wait for a frame: it must finish slow/7 on the calling thread while
        // requests for the same asset are pending.
        var now = Assets.Load<Slow>("slow/7")!;
        Assert.Equal(Environment.CurrentManagedThreadId, now.finishedOn);
        // The limit turns a request that never ends into a failed test. The short sleep gives the
        // workers time.
        for (int i = 0; i < 2000 && !requests.TrueForAll(request => request.IsOver); i++)
        {
            Frames();
            Thread.Sleep(1);
        }
        Assert.True(requests.TrueForAll(request => request.Result!.finishedOn == now.finishedOn));
        Assert.Equal(40, Slow.Made);
        Assert.Same(now, requests[7].Result);
        Assert.Same(now, requests[6].Result!.next);
    }
}
