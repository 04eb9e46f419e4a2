namespace Tovari;

/// <summary>Sent by the server when the player has received a login bonus.</summary>
public class LoginBonusNotify : IFlatSerializable<LoginBonusNotifyData>, IBaseFlatSerializable
{
    /// <summary>Id of the campaign for the daily login bonus.</summary>
    public const int QUEST_LOGIN_BONUS_ID = 10001;

    /// <summary>Id of the campaign that gives the bonus.</summary>
    public int LoginBonusId { get; set; }

    /// <summary>Number of days on which the player has received this bonus, including today.</summary>
    public int DayCount { get; set; }

    public LoginBonusUIType LoginBonusUIType { get; set; }

    /// <summary>Quest conditions with new counts; null for none.</summary>
    public QuestCondition[]? QuestData { get; set; }

    public Offset<LoginBonusNotifyData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var conditions = QuestData is { Length: > 0 }
            ? LoginBonusNotifyData.CreateQuestDataVector(fbb, FlatArray.Serialize(fbb, QuestData))
            : default;
        var notify = LoginBonusNotifyData.CreateLoginBonusNotifyData(
            fbb, LoginBonusId, DayCount, LoginBonusUIType, conditions);
        if (finalize)
            LoginBonusNotifyData.FinishLoginBonusNotifyDataBuffer(fbb, notify);
        return notify;
    }

    public void Deserialize(LoginBonusNotifyData data)
    {
        LoginBonusId = data.LoginBonusId;
        DayCount = data.DayCount;
        LoginBonusUIType = data.LoginBonusUIType;
        QuestData = data.QuestDataLength > 0
            ? FlatArray.Deserialize<QuestCondition, QuestConditionFlatData>(data.QuestDataLength, data.GetQuestData)
            : null;
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
