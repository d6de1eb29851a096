using Pellorin.Messaging;
using Pellorin.Protocol;
using Pellorin.Social;

namespace Pellorin.LocalServer;

/// <summary>The tribes and their members.</summary>
static class Tribes
{
    public static void AddTo(GameServer server)
    {
        server.Paths["tribe/getmytribe"] = request =>
            server.TribeOf(request.Account.Id) is { } tribe ? server.Show(tribe) : Reply.NotFound;
        server.Paths["tribe/search"] = _ => new TribeList { Tribes = [] };
    }

    extension(GameServer server)
    {
        public TribeData? TribeOf(int playerId) =>
            server.World.Tribes.Find(tribe => tribe.Members.Exists(member => member.Id == playerId));

        public void Join(TribeData tribe, int playerId, Tribe.TribeRole role)
        {
            tribe.Members.Add(new() { Id = playerId, Name = server.Describe(playerId).Name, TribeRole = (int)role });
            server.Plan("ask", tribe.Id, server.Now);
        }

        /// <summary>The tribe as its members see it now. All is written: the game reads some answers over the tribe that it has.</summary>
        public TribeData Show(TribeData tribe)
        {
            var members = tribe.Members.ConvertAll(member => server.Describe(member.Id));
            return new()
            {
                Id = tribe.Id,
                CreatedAt = tribe.CreatedAt,
                LastChangedAt = tribe.LastChangedAt,
                Name = tribe.Name,
                Description = tribe.Description,
                Level = tribe.Level,
                Score = tribe.Score,
                Rank = 1 + server.World.Tribes.Count(other => other.Score > tribe.Score),
                Gold = tribe.Gold,
                MemberCount = members.Count,
                Status = tribe.Status,
                DonatesNumber = tribe.DonatesNumber,
                CreatorPlayerId = members.Find(member => member.TribeRole == (int)Tribe.TribeRole.CREATOR)?.Id ?? 0,
                SumMembersLevel = members.Sum(member => member.Level),
                CurrentCoopEventScore = tribe.CurrentCoopEventScore,
                Members = members,
                NextCoopEnrollAt = tribe.NextCoopEnrollAt,
                HasEnrolledForCoop = tribe.HasEnrolledForCoop,
            };
        }

        /// <summary>Says something in a tribe's chat, or tells of a member: "[TRIBE_MEMBER_LEFT]".</summary>
        /// <param name="time">When, in seconds.</param>
        public void Say(TribeData tribe, int playerId, string text, int time, DonationRequest? request = null, string? id = null) =>
            server.Messages.Post(TopicOf(tribe), new ChatMessageData(server.Describe(playerId), text, time)
            {
                DonationRequest = request, Id = id ?? Guid.NewGuid().ToString(),
            }, time);
    }

    public static string TopicOf(TribeData tribe) =>
        ChatWatchdogHandler.GetChannelTopic(ChatWatchdogHandler.SubChannelType.TribeChat, tribe.Id.ToString());
}
