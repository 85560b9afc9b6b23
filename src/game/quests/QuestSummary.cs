/// <summary>Counts what a player has found in a quest.</summary>
[Authored]
public class QuestSummary
{
    [Authored]
    public class SummaryTally
    {
        public int current;

        /// <summary>How many the quest has.</summary>
        public int targetMax;
    }

    [Authored]
    public class SummaryTallies
    {
        public SummaryTally sideQuests = new();
        public SummaryTally cinders = new();
        public SummaryTally secrets = new();
        public SummaryTally treasures = new();
        public SummaryTally puzzles = new();
    }

    public SummaryTallies summaryTallies = new();

    public enum TallyType { SideQuests = 0, Cinders = 1, Secrets = 2, Treasures = 3, Puzzles = 4 }

    /// <summary>The tallies in the order of <see cref="TallyType"/>.</summary>
    public SummaryTally[] All =>
        [summaryTallies.sideQuests, summaryTallies.cinders, summaryTallies.secrets, summaryTallies.treasures, summaryTallies.puzzles];

    public void SetTallyValue(TallyType type, int value)
    {
        if ((uint)type < (uint)All.Length)
            All[(int)type].current = value;
    }

    /// <summary>How much of the quest is done, from 0 to 1. Reaching the end is one half, finding everything the other.</summary>
    public float GetNormalizedProgress(bool questIsComplete)
    {
        float done = questIsComplete ? 0.5f : 0;
        float most = All.Sum(static tally => tally.targetMax);
        return most == 0 ? done : Maths.Clamp01(done + 0.5f * All.Sum(static tally => tally.current) / most);
    }
}
