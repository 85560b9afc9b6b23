namespace World_Challenge.Casual_Game.Terra_Farming;

// What players see of a placement: linked blocks, lights that fly to the meters, and harvests.
public partial class TerraFarming
{
    private const float LightDistance = 1.6f;

    // How many particles of an effect appear at once.
    private const int Leaves = 5, Sparks = 9, FirstLight = 14, FullMeter = 36;

    public Label totalScoreText, colorsMatchedMultiplyerText;

    /// <summary>The total score that brings the next prize. Empty after the last one.</summary>
    public Label nextPrizeText;

    // One entry for each element.
    public List<Label> turnScoreTexts = [], collectorTexts = [], progressTexts = [];
    public List<Picture> uiImages = [];
    public List<Rect> fillImages = [];

    /// <summary>Shown while a collector of the element waits.</summary>
    public List<SceneObject> collectorEarnedImages = [];

    /// <summary>The light that flies from a block to a meter, for each element.</summary>
    public List<SceneObject> fXBlockToScore = [];

    /// <summary>Sparks around a meter that the first light has reached, and around a full one.</summary>
    public List<ParticleEffect> fXScoreBurst = [], fXCollectorEarned = [];

    /// <summary>Leaves over the plants that count together, and sparks over a collector that takes one in.</summary>
    public List<ParticleEffect> fXBlockLinked = [], fXBlockCollected = [];
    public TamselAudioEmitter? placeSound, scoreSound, harvestSound, overSound;
    public float turnScoreShowTime = 1, blockPulseScaler = 1.25f, blockPulseTime = 0.1f, pulseDelay = 0.05f;

    private readonly Dictionary<Label, Routine> _announced = [];

    private void ResetUI()
    {
        for (int element = 0; element < TerraFarmingRules.Elements; element++)
        {
            uiImages[element].Sprite = elementImages[element];
            turnScoreTexts[element].SceneObject.SetActive(false);
            ShowEarned(element, false);
            ShowMeter(element);
        }
        colorsMatchedMultiplyerText.SceneObject.SetActive(false);
        ShowTotal();
    }

    private void ShowTotal()
    {
        totalScoreText.Text = NumberText.Write(_rules.TotalScore);
        nextPrizeText.Text = PrizeTier < prizeScores.Count ? $"/ {NumberText.Write(prizeScores[PrizeTier])}" : "";
    }

    private void ShowEarned(int element, bool isWaiting) => collectorEarnedImages[element].SetActive(isWaiting);

    private void ShowMeter(int element)
    {
        int threshold = _rules.ThresholdOf(element);
        collectorTexts[element].Text = $"{_rules.Levels[element] + 1}";
        progressTexts[element].Text = $"{_rules.Scores[element]} / {threshold}";
        fillImages[element].AnchorMax = new Vector2(Maths.Clamp01((float)_rules.Scores[element] / threshold), 1);
    }

    private void ShowPlaced(TerrafarmingBlock cell, TerrafarmingBlock block)
    {
        int element = cell.Cell!.Element;
        cell.Show(elementImages[element], elementColors[element]);
        foreach (var other in grid.allBlocks.Where(other => other.Cell is { IsOccupied: true, IsHarvested: false } known && known.Element == element))
        {
            int side = TerraFarmingRules.SideTowards(cell.Cell, other.Cell!);
            if (side < 0)
                continue;
            cell.Link(side, elementColors[element]);
            other.Link((side + 3) % 6, elementColors[element]);
        }
        block.SceneObject.SetActive(false);
    }

    private void ShowTurn(TerraTurn turn, TerrafarmingBlock first)
    {
        placeSound.OrNull()?.Play();
        foreach (var (element, cells) in turn.Scored)
        {
            foreach (var (cell, delay) in cells)
            {
                fXBlockLinked[element].Emit(Leaves, grid.BlockOf(cell).Transform.Position);
                StartRoutine(PulseForScoring(grid.BlockOf(cell), element, delay * pulseDelay, inPlayScoreBurst: cell == cells[^1].Cell));
            }
        }
        if (turn.Harvested.Count > 0)
        {
            harvestSound.OrNull()?.Play();
            StartRoutine(CollectorPulse(first, turn.Harvested));
        }
        if (turn.Matched == 0)
            return;
        scoreSound.OrNull()?.Play();
        for (int element = 0; element < TerraFarmingRules.Elements; element++)
        {
            if (turn.Scores[element] == 0)
                continue;
            ShowMeter(element);
            Announce(turnScoreTexts[element], $"+{turn.Scores[element]}");
            if (!turn.HasEarned[element])
                continue;
            ShowEarned(element, true);
            Pulse(collectorTexts[element].Transform, turnScoreShowTime);
            fXCollectorEarned[element].Emit(FullMeter, PlaceOfMeter(element));
        }
        ShowTotal();
        if (turn.Multiplier <= 1)
            return;
        if (PlayersCamera.OrNull() is { } camera)
            colorsMatchedMultiplyerText.Transform.Position = camera.WorldToScreen(first.Transform.Position) with { Z = 0 };
        Announce(colorsMatchedMultiplyerText, $"X {turn.Multiplier}!");
    }

    /// <summary>Lets something grow and shrink back.</summary>
    private void Pulse(Transform part, float seconds)
    {
        Tweens.Kill(part, complete: true);
        part.TweenScale(blockPulseScaler, seconds / 2).Eased(Ease.Linear).Looped(2, LoopKind.BackAndForth);
    }

    /// <summary>Shows words for a moment. Those of the last turn may still be there: their end must not hide the new ones.</summary>
    private void Announce(Label inText, string words)
    {
        StopRoutine(_announced.GetValueOrDefault(inText));
        Tweens.Kill(inText);
        _announced[inText] = StartRoutine(ShowTurnScore(inText, words));
    }

    private IEnumerator ShowTurnScore(Label inText, string words)
    {
        inText.Text = words;
        inText.SceneObject.SetActive(true);
        inText.Color = inText.Color with { A = 1 };
        yield return Wait.Seconds(turnScoreShowTime / 2);
        yield return Tweens.Run(1f, 0f, turnScoreShowTime / 2, share => inText.Color = inText.Color with { A = share }, inText);
        inText.SceneObject.SetActive(false);
    }

    /// <summary>A light rises from a block and flies to the element's meter.</summary>
    private IEnumerator PulseForScoring(TerrafarmingBlock block, int element, float delay, bool inPlayScoreBurst)
    {
        yield return Wait.Seconds(delay);
        Pulse(block.Transform, blockPulseTime);
        var light = fXBlockToScore[element].Copy(SceneObject);
        light.Transform.Position = block.Transform.Position;
        light.SetActive(true);
        yield return Wait.Seconds(blockPulseTime / 2);
        yield return light.Transform.TweenPosition(block.PlaceAbove, blockPulseTime / 2).Eased(Ease.Linear);
        yield return light.Transform.TweenPosition(PlaceOfMeter(element), block.particleToScoreTime).Eased(Ease.Linear);
        light.Destroy();
        if (!inPlayScoreBurst)
            yield break;
        fXScoreBurst[element].Emit(FirstLight, PlaceOfMeter(element));
        Pulse(uiImages[element].Transform, turnScoreShowTime / 2);
    }

    /// <summary>The point in the world that the player sees behind a meter.</summary>
    private Vector3 PlaceOfMeter(int element)
    {
        var meter = fillImages[element];
        return PlayersCamera.OrNull()?.ScreenToRay(new Vector2(meter.Position.X, meter.Position.Y)).At(LightDistance) ?? meter.Position;
    }

    /// <summary>The collector is larger until all harvested blocks have flown into it. Its number grows with each of them.</summary>
    private IEnumerator CollectorPulse(TerrafarmingBlock collector, List<(TerraCell Cell, int Delay)> harvested)
    {
        collector.ColorSides(grid.blockEdges);
        int missing = harvested.Sum(static one => one.Cell.Value);
        List<Routine> flights = [];
        foreach (var (cell, delay) in harvested)
        {
            // The flight empties the cell.
            int value = cell.Value;
            flights.Add(StartRoutine(PulseForCollecting(grid.BlockOf(cell), collector, delay * pulseDelay, Arrive)));

            void Arrive()
            {
                missing -= value;
                collector.ShowValue(collector.Cell!.Value - missing);
            }
        }
        yield return collector.Resize(blockPulseScaler, blockPulseTime / 2);
        foreach (var flight in flights)
            yield return flight;
        yield return collector.Resize(1, blockPulseTime / 2);
    }

    /// <summary>A harvested block flies into the collector. Then its cell is free.</summary>
    private IEnumerator PulseForCollecting(TerrafarmingBlock block, TerrafarmingBlock collector, float delay, Action arrived)
    {
        yield return Wait.Seconds(delay);
        var flying = grid.MakeBlock(SceneObject, out var made);
        made.Transform.Pose = block.Transform.Pose;
        flying.Show(block.faceImage.Sprite!, block.FaceColor);
        flying.sideRenderers.ForEach(static side => side.SceneObject.SetActive(false));
        TerraFarmingRules.Clear(block.Cell!);
        block.ReSetColor(grid.gridFaceInactive, grid.blockEdges);
        flying.Resize(blockPulseScaler, blockPulseTime / 2);
        yield return made.Transform.TweenPosition(block.PlaceAbove, blockPulseTime / 2).Eased(Ease.Linear);
        flying.Resize(1, block.particleToScoreTime);
        yield return made.Transform.TweenPosition(collector.Transform.Position, block.particleToScoreTime).Eased(Ease.Linear);
        made.Destroy();
        fXBlockCollected[collector.Cell!.Element].Emit(Sparks, collector.Transform.Position);
        arrived();
    }
}
