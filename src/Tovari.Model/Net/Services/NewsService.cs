namespace Tovari;

public interface NewsService : Service
{
    List<NewsSummary> GetNewsList();
}
