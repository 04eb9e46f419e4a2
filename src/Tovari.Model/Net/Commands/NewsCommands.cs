namespace Tovari;

[WireType]
public class GetNewsListCommand : ServiceFunctionCommand<List<NewsSummary>, NewsService>
{
    public override List<NewsSummary> Execute(NewsService service) => service.GetNewsList();
}
