using Newtonsoft.Json;

namespace Tovari;

public enum ControlEventType
{
    Summon,
    Spell,
    Skill,
    HQCreation,
    /// <summary>Not used by any input.</summary>
    ReinforcementCastle,
    Assault,
    GeneralAbility,
}

/// <summary>
/// An input of the attacker, and the frame in which it takes effect. A battle can be repeated from its inputs and the other data of a
/// <see cref="Replay"/>.
/// </summary>
[WireType]
public abstract class ControlEvent
{
    [JsonProperty("f")] protected int frameNum;

    /// <summary>−1 for inputs made before the first frame.</summary>
    public int FrameNum
    {
        get => frameNum;
        set => frameNum = value;
    }

    /// <summary>Creates an empty input, which <see cref="FillFromQueue"/> then fills.</summary>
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

    public abstract void Perform(Field field);

    public abstract ControlEventType GetEventType();

    public abstract void FillFromQueue(ControlEventQueue queue);

    public virtual ControlEventQueue.ControlEventData GetData() => new(frameNum, GetEventType(), null, null, null);
}

/// <summary>An input that also has an effect outside the battle, for example on the player's stock of spells. Replays skip this effect.</summary>
public interface IRegisterEvent
{
    void OnRegister(Player player, EventRecorder eventRecorder);
}
