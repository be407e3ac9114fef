/*
 * Answers the searches for members, partners and companies. Each handler first makes sure that the
 * caller is a member, then filters, then builds the rows and cuts out the page. Members come from
 * the shared table, while companies are made up from brands and trades. The two kinds of company
 * differ only in their trades, so two factories produce their four handlers.
 */
import type { DirectoryQuery } from '@/areas/community/api'
import { passes } from '../../../core/fields'
import { pageOf, type Context, type Handlers, type Texts } from '../../../core/handlers'
import { regionText } from '../../../core/regions'
import { dateTime } from '../../../core/time'
import {
  daysAgo,
  districtAt,
  honours,
  honourViews,
  isCalled,
  members,
  memberTypes,
  nameIn,
  personOf,
  requireMember,
  userView,
} from '../members'

type Query = Texts<DirectoryQuery>

/** A region's id is the start of its districts' ids, filled up with zeros. */
const liesIn = ({ province_id, city_id, district_id }: Query, district = 0) =>
  passes(province_id, district - (district % 10_000)) &&
  passes(city_id, district - (district % 100)) &&
  passes(district_id, district)

/**
 * Nine brands, so three trades give 27 companies, numbered across all trades. Their heads are
 * taken from the third member on, which needs at least 29 members.
 */
const brands = '云岭 苍洱 青禾 知山 望舒 南风 沐阳 栖霞 听澜'.split(' ')

/** Every seventh has no address. Every other one is linked to 13800000003. */
const companiesOf = (trades: string[]) =>
  trades
    .flatMap(trade => brands.map(brand => `${brand}${trade}有限公司`))
    .map((name, index) => ({
      name,
      district: index % 7 === 3 ? undefined : districtAt(index),
      head: personOf(members.all[index + 2]!).nickname,
      linkedUser: index % 2 ? undefined : 3,
    }))
/**
 * Derived from the builder, so the type follows a change to the made-up fields.
 */
type Company = ReturnType<typeof companiesOf>[number]
/**
 * A function, so the members are read when a request comes and not while the module loads.
 */
const agentCompanies = () => companiesOf(['茶业', '文化传播', '生态农业'])
const areaCompanies = () => companiesOf(['区域运营', '城市服务', '商贸'])

const companyView = ({ name, district, head }: Company) => ({
  service_name: name,
  area_name: regionText(district),
  apply_name: head,
})

/**
 * Takes the source once and returns the handler, which builds the list anew for each request.
 */
const companyIndex = (companies: () => Company[]) => (query: Query, context: Context) => {
  requireMember(context)
  // A missing keyword becomes an empty string, which every name contains, so it filters nothing
  // out.
  const word = query.keyword?.trim() ?? ''
  // `liesIn` derives the larger regions from the district: 532901 is compared as province 530000
  // and city 532900. A company without an address is compared as 0.
  const found = companies().filter(
    ({ name, head, district }) => liesIn(query, district) && (name.includes(word) || head.includes(word)),
  )
  return pageOf(found.map(companyView), query.page)
}
/**
 * Lists the companies linked to the caller. The links go to user 3 alone, at even positions, so he
 * gets 14 of the 27 and other members an empty page.
 */
const linkedIndex =
  (companies: () => Company[]) =>
  ({ page }: { page: string }, context: Context) => {
    const { id } = requireMember(context)
    const linked = companies().filter(({ linkedUser }) => linkedUser === id)
    return pageOf(linked.map(companyView), page)
  }

export const directoryActions = {
  'social_group/iaIndexSearchConf': (_, context) => {
    requireMember(context)
    // Passes all ids, so the search offers every honour with its icon address.
    const everyHonour = honours.map(({ id }) => id)
    return {
      sg_level_list: memberTypes,
      honor_level_list: honourViews(everyHonour, context.origin),
      default_sg_level_id: 1,
      default_honor_level_id: '',
    }
  },
  'social_group/iaIndex': (query, context) => {
    requireMember(context)
    const { sg_level_id, honor_level_id, keyword, page } = query
    // All conditions must hold. An empty honour is skipped; otherwise it is turned into a number,
    // because members hold numeric ids.
    const found = members.filter(
      member =>
        passes(sg_level_id, member.type) &&
        (!honor_level_id || member.honours.includes(Number(honor_level_id))) &&
        liesIn(query, member.district) &&
        isCalled(member, keyword),
    )
    const rows = found.map(member => ({
      ...userView(member, context.origin),
      sg_level_name: nameIn(memberTypes, member.type),
      area_name: regionText(member.district),
      honor_levels: honourViews(member.honours, context.origin),
    }))
    return pageOf(rows, page)
  },
  'social_group/partnerIndex': (query, context) => {
    requireMember(context)
    // Positions are fixed before filtering, so a partner keeps the same missing region and last
    // visit whatever is searched. Positions 2, 8, 14, 20 and 26 have no region, and position 10
    // was last online 9.3 days before the seeds' start.
    const rows = members.all
      .slice(0, 28)
      .map((member, index) => ({ member, index, district: index % 6 === 2 ? undefined : member.district }))
      .filter(({ member, district }) => liesIn(query, district) && isCalled(member, query.keyword))
      .map(({ member, index, district }) => ({
        ...userView(member, context.origin),
        area_name: regionText(district),
        last_online_at: dateTime(daysAgo(index * 0.93)),
      }))
    return pageOf(rows, query.page)
  },
  'social_group/agentCompanyIndex': companyIndex(agentCompanies),
  'social_group/areaCompanyIndex': companyIndex(areaCompanies),
  'social_group/myAgentCompanyIndex': linkedIndex(agentCompanies),
  'social_group/myAreaCompanyIndex': linkedIndex(areaCompanies),
} satisfies Partial<Handlers>
