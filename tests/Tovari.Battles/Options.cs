/*
 * Translates the command line into an object that the rest of the program can query. Read starts
 * with the default values and overwrites one or two properties for each option, without running
 * anything or opening a file. Because the setters are private, the values don't change afterwards.
 * Some options set the same property or only make sense together, so the code that evaluates them
 * has to decide which takes precedence.
 */
using Tovari.Engine;

namespace Tovari.Battles;

/// <summary>
/// A new option needs a property whose default means "not given", a case in Read, and a line in
/// Help.
/// </summary>
public class Options
{
    /// <summary>
    /// This is plain text without interpolation, so the defaults in it are copies of the initial
    /// values below and must be changed together with them. The section about inputs describes what
    /// InputScript.ReadInput accepts, including card numbers that begin with 1.
    /// </summary>
    public const string Help = """
        Simulates a battle without a window. Prints a checksum of its state every 100 frames, the result and the computing time.
        The same base, team, seed and inputs give the same checksums on every machine.

          tools/dotnet run --project tests/Tovari.Battles -c Release -- [OPTIONS]

        One battle:
          --base BASE       the town to attack: new (a new player's, default), full (all buildings of a high castle level), the ID of
                            a stage, a town of the free battles such as FreeBattles/3-1, or a file with a saved base or its player
          --team CARDS      card type IDs, optionally with levels: 9200101:10,9200201
          --inputs FILE     the attacker's inputs; by default, he attacks from one side with all cards and skills
          --seed N          the seed of the battle's random numbers (default: 1)
          --random N        a battle with a random base, team and inputs, which depend only on the number N
          --works           with --random: a third of the buildings are under construction or being upgraded
          --plan FILE       the battle of a stage with a plan; the name of the file is the ID of the stage
          --replay FILE     a recorded battle, with its own base, team, seed and inputs
          --save FILE       saves a recording of the battle
          --check           repeats the battle from its recording and compares every frame
          --every N         frames between two checksums (default: 100)

        Many battles:
          --stages          checks the balance of all stages: simulates them with their plans, without skills, from wrong sides and
                            without planning, and reports the stages that are too easy or too hard
          --stage ID        checks the balance of one stage
          --worth           prints which cards help most in each town, regardless of the plan; with --stage ID only for that stage
          --find ID         searches for a better plan for a stage for about a minute, and prints it
          --arm ID          searches for levels of a town's weapons, and for a plan, with which the stage passes the check
          --soak N          simulates N random battles twice and lists those with errors; --seed is the number of the first one

          --cards           lists the IDs and names of all cards, without a battle

        INPUTS, one per line, in the order of their frames; # begins a comment. Positions are cells, 0 to 83 from the upper left corner.

          FRAME hq X Y                        places the headquarters; frame -1 is before the battle
          FRAME assault                       starts the assault
          FRAME summon CARD X Y [TO_X TO_Y]   places the platoon of the team's card 1, 2 ...; its default target is the castle
          FRAME skill CARD                    uses the skill of a card; without enough skill power, the battle is aborted

        Example:
          -1 hq 4 40
          -1 assault
          0 summon 1 12 38
          150 summon 2 12 44

        PLANS describe a battle as a player would plan it, with seconds and the short names of cards. Only the named cards fight.
        A comment at the beginning explains the plan.

          camp X Y                            position of the headquarters; if it isn't free, the nearest free position
          SECOND CARD X Y                     places the platoon of the card
          SECOND CARD skill                   uses the skill after that time, as soon as there is enough skill power and the platoon fights
        """;

    /// <summary>
    /// Stored as typed. Which of the forms listed in Help it has, and whether the town exists,
    /// isn't checked while reading the options.
    /// </summary>
    public string Base { get; private set; } = "new";

    /// <summary>
    /// Card type IDs separated by commas, each optionally with a colon and a level, as in
    /// 9200101:10. The default names three cards without levels.
    /// </summary>
    public string Team { get; private set; } = "9200101,9200201,9200301";

    public bool ListsCards { get; private set; }

    /// <summary>
    /// Null means that no random battle is requested. Zero can't mean that, as it does for the
    /// stage IDs, because it is a usable seed.
    /// </summary>
    public int? RandomBattleSeed { get; private set; }

    /// <summary>Whether about a third of the buildings in a random battle are under construction or being upgraded.</summary>
    public bool HasConstructionWork { get; private set; }

    /// <summary>
    /// Set by --stages and also by --stage, which additionally fills OnlyStageId.
    /// </summary>
    public bool ChecksStages { get; private set; }

    /// <summary>
    /// With --worth --stage 7, ChecksStages is true as well. This property must therefore be
    /// evaluated first, or the balance check would run instead of the comparison that Help
    /// promises.
    /// </summary>
    public bool ComparesCards { get; private set; }

    /// <summary>The id of the only stage to simulate; 0 for all.</summary>
    public int OnlyStageId { get; private set; }

    /// <summary>
    /// The file's name is significant, because it is the ID of the stage; a renamed plan belongs to
    /// another stage.
    /// </summary>
    public string? PlanFile { get; private set; }

    /// <summary>The ID of the stage for which a better plan is searched; 0 for none.</summary>
    public int PlanSearchStageId { get; private set; }

    /// <summary>The ID of the stage for whose weapons suitable levels are searched; 0 for none.</summary>
    public int DefenceTuningStageId { get; private set; }

    /// <summary>Number of random battles to simulate as a test; 0 for none. <see cref="Seed"/> is the seed of the first one.</summary>
    public int SoakBattleCount { get; private set; }

    /// <summary>
    /// Not used for --random, whose number determines the battle on its own.
    /// </summary>
    public int Seed { get; private set; } = 1;

    /// <summary>
    /// If null, the attacker follows a default plan. A file also turns off automatic skills,
    /// because it contains the skills to use.
    /// </summary>
    public string? InputFile { get; private set; }

    /// <summary>Whether skills fire automatically. False if a file contains the attacker's inputs.</summary>
    public bool FiresSkillsAutomatically => InputFile == null && ReplayFile == null && PlanFile == null;

    /// <summary>
    /// Only affects how often a checksum is printed; the comparison by --check covers every frame.
    /// </summary>
    public int FramesBetweenChecksums { get; private set; } = 100;

    /// <summary>
    /// Concerns the battle that has just been simulated, whereas ReplayFile names a recording from
    /// an earlier run.
    /// </summary>
    public bool ChecksReplay { get; private set; }

    public string? SaveFile { get; private set; }

    /// <summary>
    /// The recording brings its own base, team, seed and inputs, so the options for these have no
    /// effect on it.
    /// </summary>
    public string? ReplayFile { get; private set; }

    /// <summary>
    /// Without arguments, the result describes a single battle: the default team attacks a new
    /// player's town with seed 1. An unknown option throws an exception, so the caller never gets
    /// partly read options.
    /// </summary>
    public static Options Read(string[] args)
    {
        var (options, arguments) = (new Options(), new CommandLine(args));
        // Each pass handles one option. A case whose option has a value must read it, since the
        // loop would otherwise come across the value as if it were the next option.
        while (arguments.ReadOption())
        {
            switch (arguments.Option)
            {
                case "--base": options.Base = arguments.ReadValue(); break;
                case "--team": options.Team = arguments.ReadValue(); break;
                case "--cards": options.ListsCards = true; break;
                case "--random": options.RandomBattleSeed = arguments.ReadNumber(); break;
                // BattleSoakTest reports battles with even seeds as "--random 42 --works" and odd
                // ones as "--random 43". Entering these options repeats the failed battle.
                case "--works": options.HasConstructionWork = true; break;
                case "--stages": options.ChecksStages = true; break;
                case "--worth": options.ComparesCards = true; break;
                // Sets both properties, so --stage works without --stages, and the order of the
                // two doesn't matter.
                case "--stage": (options.ChecksStages, options.OnlyStageId) = (true, arguments.ReadNumber(1)); break;
                case "--plan": options.PlanFile = arguments.ReadValue(); break;
                case "--find": options.PlanSearchStageId = arguments.ReadNumber(1); break;
                case "--arm": options.DefenceTuningStageId = arguments.ReadNumber(1); break;
                // With --soak 100 --seed 501, the battles have the seeds 501 to 600.
                case "--soak": options.SoakBattleCount = arguments.ReadNumber(1); break;
                case "--seed": options.Seed = arguments.ReadNumber(); break;
                case "--inputs": options.InputFile = arguments.ReadValue(); break;
                case "--every": options.FramesBetweenChecksums = arguments.ReadNumber(1); break;
                case "--check": options.ChecksReplay = true; break;
                case "--save": options.SaveFile = arguments.ReadValue(); break;
                case "--replay": options.ReplayFile = arguments.ReadValue(); break;
                default: throw arguments.CreateUnknownOptionError();
            }
        }
        return options;
    }
}
