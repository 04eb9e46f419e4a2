using Newtonsoft.Json;

namespace Tovari;

public enum ControlEventType
{
    Summon,
    Spell,
    Skill,
    HQCreation,
    /// <summary>No input has this type.</summary>
    ReinforcementCastle,
    Assault,
    GeneralAbility,
}

/// <summary>One input of the player, and the frame from which it counts. With the seed and the bases, a battle's inputs give the whole battle.</summary>
[WireType]
public abstract class ControlEvent
{
    [JsonProperty("f")] protected int frameNum;

    public int FrameNum
    {
        get => frameNum;
        set => frameNum = value;
    }

    /// <summary>An empty input, to be filled from a queue.</summary>
    public static ControlEvent Create(ControlEventType type) => type switch
    {
        ControlEventType.Summon => new SummonEvent(),
        ControlEventType.Spell => new SpellEvent(),
        ControlEventType.Skill => new SkillEvent(),
        ControlEventType.HQCreation => new HQCreationEvent(),
        ControlEventType.Assault => new AssaultEvent(),
        ControlEventType.GeneralAbility => new GeneralAbilityEvent(),
        _ => throw new InvalidDataException("Unsupported ControlEventType " + (int)type),
    };

    public abstract string ToShortString(Field field);

    /// <summary>Carries the input out.</summary>
    public abstract void Perform(Field field);

    public abstract ControlEventType GetEventType();

    public abstract void FillFromQueue(ControlEventQueue queue);

    public virtual ControlEventQueue.ControlEventData GetData() => new(frameNum, GetEventType(), null, null, null);
}

/// <summary>An input that changes the player's record when it is made, but not when it is replayed.</summary>
public interface IRegisterEvent
{
    void OnRegister(Player player, EventRecorder eventRecorder);
}
