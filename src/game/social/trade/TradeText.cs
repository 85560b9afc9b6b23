/// <summary>The texts of the trade windows.</summary>
internal static class TradeText
{
    /// <summary>A text in which {0} stands for a player's name or a thing.</summary>
    internal static string Of(string textId, string? name) => LocalizationChartData.GetString(textId).Replace("{0}", name);

    internal static string Of(string textId, UserInfo? user) => Of(textId, Markup.Literal(user?.Name));
}
