public partial class QuickGamesBase
{
    /// <summary>An ingredient that players can win.</summary>
    [Authored]
    public record WinIngredient
    {
        /// <summary>The weight in the draw. An ingredient with twice the weight comes up twice as often.</summary>
        public float chanceOfIngredient;
        [ChartDef("CraftableItem")] public string defId = "";
    }

    /// <summary>The reward of one game.</summary>
    public class QuickGameReward
    {
        public int embers;
        public string winIngredientDefId = "";
        public int winIngreientAwardAmmount = 1;
        public string loseIngredientDefId = "";
        public int loseIngreientAwardAmmount;

        public QuickGameReward() { }

        /// <summary>Draws one of the ingredients.</summary>
        public QuickGameReward(List<WinIngredient> ingredients)
        {
            if (ingredients.Count == 0)
                return;
            // Both sums add the chances in the same order, so that rounding errors are the same and the draw always ends at an ingredient.
            float all = 0, sum = 0;
            for (int i = ingredients.Count - 1; i >= 0; i--)
                all += ingredients[i].chanceOfIngredient;
            float drawn = ingredients.Count == 1 ? 0 : Rng.Range(0, all);
            int at = ingredients.Count - 1;
            while ((sum += ingredients[at].chanceOfIngredient) < drawn && at > 0)
                at--;
            winIngredientDefId = ingredients[at].defId;
        }

        public void ClearRewards() => winIngredientDefId = loseIngredientDefId = "";
    }
}
