namespace World_Challenge.Parlor_Game.CeeLo;

public partial class CeeLoController
{
    /// <summary>What three dice are worth. Two equal dice let the third one count.</summary>
    public class CeeLoScore
    {
        private const int NotEvaluated = -1;

        public int v1, v2, v3;

        /// <summary>False if the dice are worth nothing and must be thrown again.</summary>
        public bool isValid;

        /// <summary>4-5-6 and 1-2-3.</summary>
        public bool isAutoWin, isAutoLose;
        public bool isTriple;

        /// <summary>This side has used up its throws without a valid one.</summary>
        public bool rolledOut;
        public int evaluatedScore = NotEvaluated;

        public CeeLoScore(int v1, int v2, int v3) => Update(v1, v2, v3);

        public void Update(int a, int b, int c)
        {
            (v1, v2, v3) = (a, b, c);
            (isAutoWin, isAutoLose, isTriple, evaluatedScore) = (false, false, false, NotEvaluated);
            EvaluateRoll();
        }

        public void EvaluateRoll()
        {
            int[] sorted = [v1, v2, v3];
            Array.Sort(sorted);
            isAutoWin = sorted is [4, 5, 6];
            isAutoLose = sorted is [1, 2, 3];
            isTriple = sorted[0] == sorted[2];
            evaluatedScore = sorted[0] == sorted[1] ? sorted[2] : sorted[1] == sorted[2] ? sorted[0] : 0;
            isValid = isAutoWin || isAutoLose || evaluatedScore > 0;
        }

        public int GetValue()
        {
            if (evaluatedScore == NotEvaluated)
                EvaluateRoll();
            return evaluatedScore;
        }

        /// <summary>The value in comparisons of points: three equal dice count three times.</summary>
        private int Rank => GetValue() * (isTriple ? 3 : 1);

        /// <returns>1 if the first score is better, -1 if the second one is, 0 if they are equal.</returns>
        public static int CompareScores(CeeLoScore a, CeeLoScore b)
        {
            if (a.isAutoWin || b.isAutoWin)
                return a.isAutoWin.CompareTo(b.isAutoWin);
            if (a.isAutoLose || b.isAutoLose)
                return b.isAutoLose.CompareTo(a.isAutoLose);
            if (a.rolledOut || b.rolledOut)
                return b.rolledOut.CompareTo(a.rolledOut);
            return Math.Sign(a.Rank - b.Rank);
        }

        public override string ToString() => rolledOut ? "0!"
            : isAutoWin ? "4! 5! 6!"
            : isAutoLose ? "1..2..3.."
            : isTriple ? $"{GetValue()}! {GetValue()}! {GetValue()}!"
            : $"{GetValue()}";
    }

    /// <summary>One side of the game: its throws and the last score.</summary>
    public class PlayerState(int maxRolls, bool isDealer)
    {
        public bool isDealer = isDealer;
        public bool isRolling, rolledOut, hasValidRoll;
        public int numRolls, maxRolls = maxRolls;
        public CeeLoScore? score;
        public DiceCannonController? cannonController;

        public void StartRolling()
        {
            isRolling = true;
            cannonController!.StartFiring();
        }

        /// <summary>Called each frame of this side's turn.</summary>
        public void Update()
        {
            if (!isRolling)
                return;
            var cannon = cannonController!;
            cannon.UpdateManual();
            if (cannon.AllDiceFired)
                cannon.CheckDice();
            if (cannon.RollInProgress || !cannon.RollComplete)
                return;
            isRolling = false;
            RollComplete(cannon.DieValueA, cannon.DieValueB, cannon.DieValueC);
        }

        public void RollComplete(int a, int b, int c)
        {
            numRolls++;
            if (score is null)
                score = new CeeLoScore(a, b, c);
            else
                score.Update(a, b, c);
            hasValidRoll = score.isValid;
            score.rolledOut = rolledOut = numRolls >= maxRolls && !hasValidRoll;
        }

        /// <param name="saveScore">Keeps the score until the end of the game.</param>
        /// <param name="complete">For a new game: all throws are there again.</param>
        public void Reset(bool saveScore, bool complete)
        {
            if (complete)
                numRolls = 0;
            isRolling = rolledOut = hasValidRoll = false;
            cannonController.OrNull()?.ResetState();
            if (!saveScore)
                score = null;
        }
    }
}
