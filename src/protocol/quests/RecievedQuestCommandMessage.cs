/// <summary>What the game server can change in a quest.</summary>
public enum EQuestCMD
{
    SET_STATE = 1,
    SAY = 2,
    ASK = 3,
    GAME = 4,
    TAKE_ITEM = 7,
    TELEPORT = 14,
    FOCUS = 15,
    ON_EXIT = 19,
    TASK_PROGRESS = 20,
    NOTIFY = 38,
    GIVE_OBJECTIVE = 81,
    SUMMARY_TALLY = 82,
    DEBUGSAY = 1001,
}

/// <summary>Changes something in the player's quests. Which fields there are depends on the command.</summary>
public class RecievedQuestCommandMessage : ServerMessage
{
    /// <summary>The key of the main quest. The keys of side quests count from 0.</summary>
    public const int PrimaryKey = -1;

    public RecievedQuestCommandMessage(EQuestCMD command) => Command = command;

    public RecievedQuestCommandMessage(INetMessageReader data) : base(data)
    {
        Command = (EQuestCMD)data.ReadInt();
        switch (Command)
        {
            case EQuestCMD.SET_STATE:
                (ObjectId, Value, Age) = (data.ReadString(), data.ReadInt(), data.HasNext ? data.ReadFloat() : 0);
                break;
            case EQuestCMD.ASK:
                data.Skip(1);
                ObjectId = data.ReadString();
                data.Skip(1);
                Value = data.ReadInt();
                break;
            case EQuestCMD.TASK_PROGRESS:
                (Key, Index, Value) = (data.ReadInt(), data.ReadInt(), data.ReadInt());
                break;
            case EQuestCMD.GIVE_OBJECTIVE:
                (Key, Index, Value) = (data.ReadInt(), data.ReadInt(), data.ReadInt());
                while (data.HasNext)
                {
                    int task = data.ReadInt();
                    if (data.HasNext)
                        Tasks.Add((task, data.ReadInt()));
                }
                break;
            case EQuestCMD.SUMMARY_TALLY:
                (Index, Value) = (data.ReadInt(), data.ReadInt());
                break;
        }
    }

    public EQuestCMD Command { get; }

    /// <summary>The object of the level that changes its state or begins to talk.</summary>
    public string ObjectId { get; init; } = "";

    /// <summary>The quest that changes.</summary>
    public int Key { get; init; } = PrimaryKey;

    /// <summary>The number of the objective, task or tally.</summary>
    public int Index { get; init; }

    /// <summary>The new state, progress or count, or the number of the dialogue. For an objective: whether its tasks begin at 0.</summary>
    public int Value { get; init; }

    /// <summary>How many seconds ago the object got into its state. Only players who come later need it.</summary>
    public float Age { get; init; }

    /// <summary>The progress of an objective's tasks, unless they begin at 0.</summary>
    public List<(int Task, int Progress)> Tasks { get; init; } = [];

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt((int)Command);
        switch (Command)
        {
            case EQuestCMD.SET_STATE:
                fields.WriteString(ObjectId).WriteInt(Value);
                if (Age > 0)
                    fields.WriteFloat(Age);
                break;
            case EQuestCMD.ASK:
                fields.WriteString("").WriteString(ObjectId).WriteString("").WriteInt(Value);
                break;
            case EQuestCMD.TASK_PROGRESS or EQuestCMD.GIVE_OBJECTIVE:
                fields.WriteInt(Key).WriteInt(Index).WriteInt(Value);
                foreach (var (task, progress) in Tasks)
                    fields.WriteInt(task).WriteInt(progress);
                break;
            case EQuestCMD.SUMMARY_TALLY:
                fields.WriteInt(Index).WriteInt(Value);
                break;
        }
    }
}
