/// <summary>Asks players who leave before the end of a quest whether they mean it.</summary>
public class UI_Window_QuestIncompleteSummary : UI_Window_QuestResult<UI_Window_QuestIncompleteSummary>;
