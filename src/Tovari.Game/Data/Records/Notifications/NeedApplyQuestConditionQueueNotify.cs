namespace Tovari;

/// <summary>Changes of quest counters wait on the server to be applied.</summary>
[WireType]
public class NeedApplyQuestConditionQueueNotify;
