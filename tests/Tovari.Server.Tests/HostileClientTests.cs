using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Tovari.Server;

/// <summary>Tests the requests of a malicious client that knows the protocol.</summary>
public sealed class HostileClientTests
{
    /// <summary>Objects that are nested this deep in a command stay null.</summary>
    private const int MaxDepth = 2;

    private static readonly Type[] types = [.. typeof(ICommand).Assembly.GetTypes().Where(static type => type is { IsClass: true, IsAbstract: false, ContainsGenericParameters: false })];

    [Theory]
    [InlineData(int.MinValue)]
    [InlineData(-1)]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(1001)]
    [InlineData(int.MaxValue)]
    public void Manipulated_requests_change_no_other_player_and_nothing_if_refused(int number)
    {
        using var server = new GameServer();
        using var victim = new TestClient(server, "アオイ");
        using var player = new TestClient(server, "ハルト");
        server.RunOnServer(() =>
        {
            // Stops the clocks, because resources that buildings produce in the meantime would count as a change.
            server.ModelSession.Clock = player.Account.ModelSession.Clock = new StoppedClock();
            var session = server.OpenSession(static (_, _) => { });
            session.LogIn(player.Account);
            var foreign = SavedRecord.Write(victim.Account.Player);
            foreach (var command in CreateServiceCommands(number))
            {
                var executor = new PlayerServiceExecutor(-1);
                session.OpenService(GetServiceType(command.GetType()), executor);
                (command.ServiceId, command.CommandTime) = (executor.ServiceId, TimeService.UtcNow);
                var own = SavedRecord.Write(player.Account.Player);
                server.Errors.Clear();
                session.Handle(SerializeUtils.GetByteArray(command));
                Assert.True(server.Errors.IsEmpty || own.AsSpan().SequenceEqual(SavedRecord.Write(player.Account.Player)), command + " was refused, but it changed the player's record");
                Assert.True(foreign.AsSpan().SequenceEqual(SavedRecord.Write(victim.Account.Player)), command + " has changed another player");
            }
        });
        Assert.Equal("アオイ", victim.SendRequest(new GetPlayerCommand()).Name);
    }

    /// <summary>Returns the service that handles the command: the second type argument of its base class ServiceFunctionCommand.</summary>
    private static Type GetServiceType(Type command)
        => command is { IsConstructedGenericType: true } && command.GetGenericTypeDefinition() == typeof(ServiceFunctionCommand<,>)
            ? command.GetGenericArguments()[1]
            : GetServiceType(command.BaseType!);

    /// <summary>
    /// Returns one command of each type, filled with the number by <see cref="CreateValue"/>. Each player command is wrapped in a
    /// <see cref="PlayerExecuteCommand"/>.
    /// </summary>
    private static IEnumerable<ServiceFunctionCommand> CreateServiceCommands(int number)
        => types.Where(static type => type.IsSubclassOf(typeof(ServiceFunctionCommand)) && type != typeof(PlayerExecuteCommand))
            .Select(type => (ServiceFunctionCommand)CreateValue(type, number, 0)!)
            .Concat(types.Where(static type => type.IsAssignableTo(typeof(PlayerCommand))).Select(type => new PlayerExecuteCommand(CreatePlayerCommand(type, number))));

    private static PlayerCommand CreatePlayerCommand(Type type, int number)
    {
        var command = (PlayerCommand)CreateValue(type, number, 0)!;
        command.CommandTime = TimeService.UtcNow;
        return command;
    }

    /// <summary>Creates a value of the type from the number, if possible. Fields of classes and items of lists are filled in the same way.</summary>
    private static object? CreateValue(Type type, int number, int depth)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsEnum)
            return Enum.ToObject(type, number);
        if (type == typeof(string))
            return number.ToString();
        if (type == typeof(bool))
            return number > 0;
        if (type == typeof(DateTime))
            return DateTime.UtcNow;
        if (type == typeof(int))
            return number;
        if (type == typeof(long))
            return (long)number;
        if (type.IsSZArray)
        {
            var array = Array.CreateInstance(type.GetElementType()!, 1);
            array.SetValue(CreateValue(type.GetElementType()!, number, depth + 1), 0);
            return array;
        }
        if (type.IsConstructedGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            var list = (IList)Activator.CreateInstance(type)!;
            list.Add(CreateValue(type.GetGenericArguments()[0], number, depth + 1));
            return list;
        }
        if (type.IsValueType)
            return RuntimeHelpers.GetUninitializedObject(type);
        if (type.IsAbstract)
            type = Array.Find(types, type.IsAssignableFrom)!;
        if (type == null || depth == MaxDepth || !type.IsDefined(typeof(WireTypeAttribute), true))
            return null;
        var made = RuntimeHelpers.GetUninitializedObject(type);
        for (var level = type; level != null; level = level.BaseType)
        {
            foreach (var field in level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                field.SetValue(made, CreateValue(field.FieldType, number, depth + 1));
        }
        return made;
    }
}
