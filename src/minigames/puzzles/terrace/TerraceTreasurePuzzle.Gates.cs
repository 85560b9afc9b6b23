// What each gate does to the others and to the water.
public partial class TerraceTreasurePuzzle
{
    private const string MarkName = "Mark";

    /// <param name="Open">The gates and waters that move.</param>
    /// <param name="Close">The gates and waters that go back.</param>
    /// <param name="Hidden">The falls that end.</param>
    /// <param name="Gates">The first and the last gate of each range that is closed again.</param>
    /// <param name="Falls">The first of the falls that end. 0 for none.</param>
    /// <param name="Water">The first of the waters that run dry. 0 for none.</param>
    /// <param name="Next">The gates that can be opened now.</param>
    /// <param name="Other">The gate beside this one, which can be chosen instead. -1 for none.</param>
    private sealed record Gate(
        int Water, int[] Close, int[] Dry, int[] Hidden, (int First, int Last)[] Gates, int Falls, int Lower, int Set, int[] Clear, int[] Next,
        int Other, int Checked);

    /// <summary>The entries of the gates 1 to 10.</summary>
    private static readonly Gate[] _gates =
    [
        new(1, [2], [2], [], [(5, 11)], 2, 2, 1, [2], [3, 4], 2, 1),
        new(2, [1], [1], [1], [(7, 11), (3, 4)], 3, 3, 2, [1], [5, 6], 1, 2),
        new(3, [4], [], [], [(8, 11)], 4, 4, 3, [4], [7], 4, 3),
        new(4, [3, 7], [3], [3, 7], [(10, 11)], 0, 5, 4, [3], [8, 9], 3, 4),
        new(4, [6], [], [], [(10, 11)], 6, 5, 4, [5], [8, 9], 6, 5),
        new(5, [5, 9], [4, 7], [5], [(7, 11)], 7, 6, 5, [4], [10], 5, 6),
        new(6, [], [], [], [], 0, 0, 6, [], [11], -1, 7),
        new(6, [9], [3, 7], [9, 7], [], 0, 0, 6, [7, 3], [11], -1, 12),
        new(7, [8], [5, 6], [10, 8], [], 0, 0, 7, [5, 6], [12], -1, 11),
        new(7, [], [], [], [], 0, 0, 7, [], [12], -1, 10),
    ];

    private void Open(int number)
    {
        var gate = _gates[number - 1];
        Play(blocks[number], true);
        Play(waterLevels[gate.Water], true);
        foreach (int other in gate.Close)
            Play(blocks[other], false);
        foreach (int dry in gate.Dry)
            Play(waterLevels[dry], false);
        waterParticles[number].SetActive(true);
        foreach (int hidden in gate.Hidden)
            waterParticles[hidden].SetActive(false);
        foreach (var (first, last) in gate.Gates)
            BlockDisabler(blocks, first, last + 1);
        if (gate.Falls > 0)
            ParticleDisabler(waterParticles, gate.Falls);
        if (gate.Lower > 0)
            WaterLevelReset(waterLevels, gate.Lower);
        _treasure[gate.Set] = true;
        foreach (int flag in gate.Clear)
            _treasure[flag] = false;
        Enable(gate.Next);
        if (blocks[gate.Checked].Get<Collider>() is not { Enabled: true } open)
            return;
        open.Enabled = false;
        if (gate.Other >= 0)
            Enable(gate.Other);
    }

    private void Enable(params ReadOnlySpan<int> gates)
    {
        foreach (int gate in gates)
            blocks[gate].Get<Collider>().OrNull()?.Enabled = true;
    }

    private void DisableGates()
    {
        foreach (var block in blocks)
            block.Get<Collider>().OrNull()?.Enabled = false;
        ShowState();
    }

    private void ShowState()
    {
        // Gates that can be opened have a light above them. The spring is open already.
        for (int i = 1; i < blocks.Count; i++)
            blocks[i].Find(MarkName).OrNull()?.SetActive(blocks[i].Get<Collider>() is { Enabled: true });
        for (int i = 0; i < usualFalls.Count; i++)
            usualFalls[i].Transform.LocalScale = IsGolden(i) ? Vector3.Zero : Vector3.One;
    }

    /// <summary>Whether golden water falls into a pool.</summary>
    private bool IsGolden(int pool) => pool == 0 ? waterParticles[0].Active
        : _gates.Index().Any(gate => gate.Item.Water == pool && waterParticles[gate.Index + 1].Active);

    /// <summary>Closes the gates from one number up to, but without, another.</summary>
    public static void BlockDisabler(List<SceneObject> objects, int startVal, int endVal)
    {
        for (int i = startVal; i < endVal && i < objects.Count; i++)
        {
            objects[i].Get<Collider>().OrNull()?.Enabled = false;
            Play(objects[i], false);
        }
    }

    public static void ParticleDisabler(List<SceneObject> objects, int startVal)
    {
        for (int i = startVal; i < objects.Count; i++)
            objects[i].SetActive(false);
    }

    public static void WaterLevelReset(List<SceneObject> objects, int starVal)
    {
        for (int i = starVal; i < objects.Count; i++)
            Play(objects[i], false);
    }

    /// <summary>Plays all tweens of an object to their end, or back to their start.</summary>
    private static void Play(SceneObject thing, bool forward)
    {
        foreach (var tween in thing.Components.OfType<PropertyTweenAnimator>())
            tween.PlayTween(!forward, false);
    }
}
