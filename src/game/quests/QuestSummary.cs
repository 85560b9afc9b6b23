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
}
