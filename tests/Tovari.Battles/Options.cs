using Tovari.Engine;

namespace Tovari.Battles;

public class Options
{
    public const string Help = """
        Fights a battle without a window and prints its course: a checksum of the whole state every 100 frames, the result, and
        the time that it took. The same base, team, seed and inputs give the same checksums everywhere.

          tools/dotnet run --project tests/Tovari.Battles -c Release -- [OPTIONS]

          --base BASE       new (a new player's base, as without this), full (all buildings of a high castle), a stage's id,
                            a town for free battles such as FreeBattles/3-1, or a file with the record of a base or of its player
          --team CARDS      card type ids, each with its level if you like: 9200101:10,9200201
          --cards           lists the cards that there are, with their short names, and fights no battle
          --random N        a battle that is made up from the number N: base, team and inputs
          --works           with a third of that base being built or improved
          --stages          fights all stages of the stories by their plans, without skills, from the wrong sides and lazily,
                            and says which are too easy or too hard
          --stage ID        the same for one stage
          --worth           says which cards help most in each town, whoever uses them; with --stage ID in that one only
          --plan FILE       fights the stage after which the file is named, by the plan in it
          --find ID         looks for a better plan for a stage, for a minute or so, and prints it
          --arm ID          looks for levels of a town's weapons, and for a plan, with which nothing is wrong with its stage
          --soak N          fights N made-up battles, each of them twice, and lists those that go wrong; --seed is the first
          --seed N          the seed of the battle, 1 without this
          --inputs FILE     what the attacker does; without this he storms with all cards and skills from one side
          --every N         frames between two checksums, 100 without this
          --check           fights the battle once more from its own recording and compares every frame
          --save FILE       keeps a recording
          --replay FILE     fights a recorded battle; base, team, seed and inputs are those of the recording

        One input a line, in the order of its frames; # begins a comment. Places are cells, 0 to 83 from the upper left corner.

          FRAME hq X Y                        sets up the headquarters; -1 stands for before the battle
          FRAME assault                       sends everybody off
          FRAME summon CARD X Y [TO_X TO_Y]   CARD counts from 1 in the team; without a goal the units head for the castle
          FRAME skill CARD                    fires the skill of a card; without the skill power for it the battle breaks off

        Example:
          -1 hq 4 40
          -1 assault
          0 summon 1 12 38
          150 summon 2 12 44

        A plan is what a player has in mind: seconds instead of frames, and cards by their short names. Those that it names fight.
        The comment above it says why it works.

          camp X Y                            where the headquarters stands, or the nearest free place
          SECOND CARD X Y                     where the card's platoon begins
          SECOND CARD skill                   fires its skill after that time, once there is power for it and the platoon is at work
        """;

    public string Base { get; private set; } = "new";

    public string Team { get; private set; } = "9200101,9200201,9200301";

    public bool IsCardList { get; private set; }

    public int? Random { get; private set; }

    public bool IsAtWork { get; private set; }

    public bool IsStages { get; private set; }

    public bool IsWorth { get; private set; }

    /// <summary>The id of the only stage to check; 0 for all.</summary>
    public int Stage { get; private set; }

    public string? Plan { get; private set; }

    public int Find { get; private set; }

    public int Arm { get; private set; }

    public int Soak { get; private set; }

    public int Seed { get; private set; } = 1;

    public string? Inputs { get; private set; }

    /// <summary>Whether skills fire automatically, because no file contains the attacker's inputs.</summary>
    public bool FiresSkillsAutomatically => Inputs == null && Replay == null && Plan == null;

    public int Every { get; private set; } = 100;

    public bool IsCheck { get; private set; }

    public string? Save { get; private set; }

    public string? Replay { get; private set; }

    public static Options Read(string[] args)
    {
        var (options, line) = (new Options(), new CommandLine(args));
        while (line.ReadOption())
        {
            switch (line.Option)
            {
                case "--base": options.Base = line.ReadValue(); break;
                case "--team": options.Team = line.ReadValue(); break;
                case "--cards": options.IsCardList = true; break;
                case "--random": options.Random = line.ReadNumber(); break;
                case "--works": options.IsAtWork = true; break;
                case "--stages": options.IsStages = true; break;
                case "--worth": options.IsWorth = true; break;
                case "--stage": (options.IsStages, options.Stage) = (true, line.ReadNumber(1)); break;
                case "--plan": options.Plan = line.ReadValue(); break;
                case "--find": options.Find = line.ReadNumber(1); break;
                case "--arm": options.Arm = line.ReadNumber(1); break;
                case "--soak": options.Soak = line.ReadNumber(1); break;
                case "--seed": options.Seed = line.ReadNumber(); break;
                case "--inputs": options.Inputs = line.ReadValue(); break;
                case "--every": options.Every = line.ReadNumber(1); break;
                case "--check": options.IsCheck = true; break;
                case "--save": options.Save = line.ReadValue(); break;
                case "--replay": options.Replay = line.ReadValue(); break;
                default: throw line.Refuse();
            }
        }
        return options;
    }
}
