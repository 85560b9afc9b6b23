/*
 * Builds small scene trees and checks the helpers that work on them: search by name, a pool of
 * copies, a quad tree, tweens, local saves and fading near the camera. A test sets up its objects,
 * moves the game on with Frames or Run where the helper needs time, and then reads the state
 * again. The length of those runs matters, since many assertions look at a moment before or after
 * a delay ends. Where a helper has to complain, ExpectError names a part of the message.
 */
using System.Numerics;

namespace Tamsel.Core.Tests;

/// <summary>Small general components and helpers for scenes.</summary>
public class ToolboxTests : GameTest
{
    private sealed class Stone : BehaviourBase;

    /// <summary>
    /// Arguments are evaluated first, so nested calls build the tree from the leaves up. Children
    /// keep the order of the arguments, and the searches below depend on it.
    /// </summary>
    private static SceneObject Tree(string name, params SceneObject[] children)
    {
        var root = new SceneObject(name);
        foreach (var child in children)
            child.SetParent(root);
        return root;
    }

    [Fact]
    public void Nodes_are_found_below_and_above()
    {
        var hand = new SceneObject("Hand_FX");
        var root = Tree("Root", Tree("Arm", hand, Tree("FX", new SceneObject("FX"))), new SceneObject("hand"));
        Assert.Equal("/Root/Arm/Hand_FX", hand.Transform.GetPath());
        // Without exactName a part of the name is enough and case doesn't count. The search goes
        // down into Arm before it reaches the second child, so Hand_FX wins over the node that is
        // really called hand.
        Assert.Same(hand.Transform, root.Transform.FindChildByName("hand"));
        Assert.Equal("hand", root.Transform.FindChildByName("hand", exactName: true)!.Name);
        Assert.Null(root.Transform.FindChildByName("Root", excludeParent: true));
        // Results follow the order of the search words, not of the tree: both hands come before
        // Arm. "HAND" finds the same two nodes again and adds no duplicates.
        Assert.Equal("Hand_FX hand Arm", string.Join(' ', root.Transform.FindChildrenByName("hand", "arm", "HAND").Select(node => node.Name)));
        // Root contains an r too when case is ignored, but Arm is the nearer parent.
        Assert.Equal("Arm", hand.Transform.FindParentContainingName("r")!.Name);
        Assert.Null(root.Transform.FindParentContainingName("Root"));

        root.Transform.SetActiveFXRecursively(false);
        var fx = root.Find("Arm/FX")!;
        // The outer FX node is switched off, while the FX node inside it keeps its own flag.
        // Hand_FX stays on, because ending in FX is not enough.
        Assert.Equal((false, true, true), (fx.ActiveSelf, fx[0].ActiveSelf, hand.ActiveSelf));
    }

    [Fact]
    public void A_pool_hands_out_copies_and_takes_them_back()
    {
        var client = new SceneObject("Client");
        var pool = SimpleSceneObjectPool.CreatePoolWithSceneObject("puff", client, new SceneObject("Puff"), minimum: 2, objectDestroyTime: 1,
            poolDestroyTime: 3);
        var given = new List<SceneObject>();
        // Three requests against a minimum of two make the pool create a further copy. Copies in
        // use have no parent.
        for (int i = 0; i < 3; i++)
            pool.Instantiate(new Vector3(i, 0, 0), Quaternion.Identity, given.Add);
        Assert.Equal(3, given.Distinct().Count(puff => puff.Active && !puff.Parent.Exists()));
        Assert.Equal(2, given[2].Transform.Position.X);

        // Switching a copy off is the way to give it back. The pool takes it under its own object
        // during the next frames, and the next request gets this same copy.
        given[0].SetActive(false);
        Frames();
        Assert.Same(pool.SceneObject, given[0].Parent);
        pool.Instantiate(Vector3.Zero, Quaternion.Identity, given.Add);
        Assert.Same(given[0], given[3]);

        // The list holds four entries but three objects, because the first copy was handed out
        // twice. After 1.5 seconds, more than objectDestroyTime, the pool has shrunk to its
        // minimum of two.
        foreach (var puff in given)
            puff.SetActive(false);
        Run(1.5f);
        Assert.Equal(2, pool.SceneObject.ChildCount);
        // The pool outlives its client by poolDestroyTime, 3 seconds, and then also gives up its
        // name.
        client.Destroy();
        Run(3.5f);
        Assert.False(pool.Exists() || SimpleSceneObjectPool.HasPool("puff"));
    }

    [Fact]
    public void A_quad_tree_finds_what_is_near()
    {
        var tree = new TamselQuadTree<Stone>(4, new Area(0, 0, 100, 100));
        Stone Put(float x, float z)
        {
            var stone = new SceneObject($"{x} {z}").Add<Stone>();
            stone.Transform.Position = new Vector3(x, 5, z);
            return stone;
        }
        foreach (var (x, z) in new[] { (10, 10), (60, 10), (10, 60), (60, 60), (20, 20) })
            Assert.NotNull(tree.Add(Put(x, z)));
        // A stone on the middle line, x = 50, belongs to the right half, so its node starts at 50.
        // The outer edge at 100 is already outside: Add returns null and logs an error.
        Assert.Equal(50, tree.Add(Put(50, 0))!.Bounds.Left);
        Assert.Null(tree.Add(Put(100, 0)));
        ExpectError("out of bounds?");

        var here = new SceneObject("Here").Transform;
        here.Position = new Vector3(10, 0, 20);
        // Both stones lie exactly 10 away on the ground, so the limit is inclusive. Height doesn't
        // count: with the 5 units between them the distance would be about 11.2.
        Assert.Equal(["10 10", "20 20"], tree.GetBehavioursWithinDistance(here, 10).Select(stone => stone.Name));
        // Nine stones in one spot can't be separated by splitting, however small the quarters get,
        // and still have to be accepted.
        for (int i = 0; i < 9; i++)
            Assert.NotNull(tree.Add(Put(70, 70)));
    }

    [Fact]
    public void Tweens_that_a_scene_describes()
    {
        var goal = new SceneObject("Goal").Transform;
        goal.Position = new Vector3(10, 0, 0);
        int ends = 0;
        var mover = new SceneObject("Mover").Add<PropertyTweenAnimator>(tween =>
        {
            tween.animationType = PropertyTweenAnimator.AnimationType.MoveToTransform;
            tween.moveToTarget = goal;
            tween.ID = "gate";
            tween.OnCompleteCallback.Add(() => ends++);
        });
        // The tween must not start by itself. It waits until its group is played by ID.
        Run(0.5f);
        Assert.Equal(Vector3.Zero, mover.Transform.Position);
        CoreUIUtils.PlayTweenGroup("gate");
        Run(1.1f);
        Assert.Equal((goal.Position, 1), (mover.Transform.Position, ends));
        // The target is read again at each play, so a goal that has moved since the first play is
        // reached too.
        goal.Position = new Vector3(0, 7, 0);
        mover.PlayTweenForward();
        Run(1.1f);
        Assert.Equal((goal.Position, 2), (mover.Transform.Position, ends));

        var fading = new SceneObject("Panel", rect: true);
        var group = fading.Add<AlphaGroup>();
        var fade = fading.Add<PropertyTweenAnimator>(tween =>
        {
            tween.animationType = PropertyTweenAnimator.AnimationType.Alpha_Auto;
            tween.fadeTarget = PropertyTweenAnimator.ColorTarget.UIGroup;
            (tween.giveStartValue, tween.setToStartValueOnCreate, tween.floatValue) = (true, false, 0.5f);
        });
        // With setToStartValueOnCreate off, the start value waits for the first play. Alpha is
        // still 1 here, drops to about 0 when the tween begins and then climbs to floatValue, 0.5.
        Assert.Equal(1, group.Alpha);
        fade.PlayTweenForward();
        Run(0.06f);
        Assert.InRange(group.Alpha, 0, 0.2f);
        Run(1.1f);
        Assert.Equal(0.5f, group.Alpha);

        // It also fades back step by step. A quicker play changes nothing about the next one.
        fade.PlayTweenIn(0.1f, reversed: true);
        Run(0.15f);
        Assert.Equal(0, group.Alpha);
        fade.PlayTweenForward();
        Run(1.1f);
        fade.PlayTweenBackward();
        // Half a second leaves alpha between the two ends. Had the 0.1 seconds of the quick play
        // been kept, it would be 0 by now.
        Run(0.5f);
        Assert.InRange(group.Alpha, 0.1f, 0.4f);
        // Forward again, it goes on from there.
        fade.PlayTweenForward();
        Run(0.05f);
        Assert.InRange(group.Alpha, 0.1f, 0.4f);
        fade.PlayTweenBackward();
        Run(0.6f);
        Assert.Equal(0, group.Alpha);
    }

    [Fact]
    public void Saved_values_belong_to_the_device_and_files_survive_a_failure()
    {
        var save = CoreLocalSaveManager.instance;
        save.SetVector3("place", new Vector3(0.1f, -2, 3e8f));
        save.SetBool("sound", true);
        Assert.Equal(new Vector3(0.1f, -2, 3e8f), save.GetVector3("place"));
        Assert.Equal((true, 7, ""), (save.GetBool("sound"), save.GetInt("level", 7, false), save.GetString("name")));

        save.SaveNonPrefs("note", "Grüße 🦊");
        // Reading text as a number gives -1, the same answer as for a missing file.
        Assert.Equal(("Grüße 🦊", -1), (save.LoadNonPrefsString("note"), save.LoadNonPrefsInt("note")));
        save.SaveNonPrefs("count", 12);
        Assert.Equal((12, -1), (save.LoadNonPrefsInt("count"), save.LoadNonPrefsInt("missing")));

        Assert.True(PersistentDataPathUtil.SaveData("deep/down/file", [1]));
        string file = PersistentDataPathUtil.GetPersistentFile("deep/down/file")!;
        // A directory now occupies the path with .new, so the second save can't write there. It
        // returns false and the bytes of the first save stay.
        Directory.CreateDirectory(file + ".new");
        Assert.False(PersistentDataPathUtil.SaveData("deep/down/file", [2]));
        Assert.Equal(1, File.ReadAllBytes(file)[0]);
        ExpectError("file.new");
        ExpectError("file.new");
        Assert.True(DiskSpace.FreeSpace > 0);
    }

    [Fact]
    public void Words_on_signs_disappear_near_the_camera_with_their_boards()
    {
        Shader.SetGlobal("_DitherFade_StartDistance", 2.5f);
        new SceneObject("Eye").Add<Camera>();
        var board = new SceneObject("Board", rect: true);
        var group = board.Add<AlphaGroup>();
        board.Add<FadesNearCamera>();
        // At half the start distance, 1.25 of 2.5, a quarter of the alpha is left. Boards very
        // near or behind the camera are gone.
        foreach (var (distance, alpha) in new[] { (3f, 1f), (1.25f, 0.25f), (0.9f, 0f), (-2f, 0f) })
        {
            board.Transform.Position = new Vector3(0, 0, distance);
            Run(0.1f);
            Assert.Equal(alpha, group.Alpha, 0.01f);
        }
        // Four metres before the camera stands the player's creature.
        Shader.SetGlobal("_CreatureSight", new Vector4(0, 0, 1, 4));
        // All three places are beyond 2.5, so the camera alone would leave them visible. Just the
        // board on the line between camera and creature fades; one beside that line or behind the
        // creature stays.
        foreach (var (place, alpha) in new[] { (new Vector3(0, 0, 3), 0.12f), (new Vector3(1, 0, 3), 1f), (new Vector3(0, 0, 5), 1f) })
        {
            board.Transform.Position = place;
            Run(0.1f);
            Assert.Equal(alpha, group.Alpha, 0.01f);
        }
    }
}
