import type { PeriodFields } from '@/common/period'
import type { PageOf } from '@/config/request'

/** The host sends points now as numbers, now as texts. */
export type Numeric = string | number
type Paged = { page: number }

declare module '@/config/request' {
  interface Api {
    'social_group/home': { reply: CommunityHome }
    'social_group/noticeShow': { send: { id: Numeric }; reply: { title: string; content: string; created_at: string } }
    'social_group/checkPassword': { send: { password: string } }
    'social_group/resetPassword': {
      send: { mobile: string; mobile_captcha: string; password: string; password_confirm: string }
    }

    'social_group/iaIndexSearchConf': { reply: MemberChoices }
    'social_group/iaIndex': { send: DirectoryQuery; reply: PageOf<Member> }
    'social_group/agentCompanyIndex': { send: DirectoryQuery; reply: PageOf<Company> }
    'social_group/areaCompanyIndex': { send: DirectoryQuery; reply: PageOf<Company> }
    'social_group/partnerIndex': { send: DirectoryQuery; reply: PageOf<Partner> }
    'social_group/myInfo': { reply: Profile }
    'social_group/myAgentCompanyIndex': { send: Paged; reply: PageOf<Omit<Company, 'apply_name'>> }
    'social_group/myAreaCompanyIndex': { send: Paged; reply: PageOf<Omit<Company, 'apply_name'>> }

    'social_group/applyShow': { send: { id: Numeric }; reply: Application }
    'social_group/applyStore': { send: ApplicationFields }
    'social_group/applyUpdate': { send: ApplicationFields }
    'social_group/applyIndex': { send: Paged; reply: PageOf<ApplicationRow> }
    'social_group/integralIndex': {
      /** `value_type` 0: all; 1: gains; 2: deductions. */
      send: LedgerQuery & { value_type: number }
      reply: PageOf<LedgerRow> & { total_integral: Numeric }
    }
    'social_group/awardIndex': { send: LedgerQuery; reply: PageOf<LedgerRow> & { total_amount: Numeric } }
    'social_group/exchangeIndex': { send: Paged; reply: PageOf<LedgerRow> }
    'social_group/integralHome': { reply: PointsHome }
    'social_group/exchangeStore': { send: { integral: Numeric } }

    'study_class/home': { reply: ClassHome }
    'study_class/userIndex': {
      /** `range_class_at`: two days, joined by ",". */
      send: RankingQuery & { class_id: Numeric; range_class_at: string }
      reply: PageOf<ClassMember>
    }
    'partner_camp/index': { send: Paged; reply: PageOf<PartnerCamp> }
    'partner_camp/home': { send: { camp_id: Numeric }; reply: PartnerCampHome }
    'partner_camp/userIndex': {
      send: { camp_id: Numeric; keyword: string; status: Numeric }
      reply: { count: number; data: CampGroup[] }
    }
    'troop_camp/home': { reply: TroopHome }
    'troop_camp/userIndex': { send: RankingQuery & { camp_id: Numeric }; reply: PageOf<TroopMember> }
    'community_integral/home': { reply: StandingHome }
    'community_integral/top': {
      /** `amount_range`: two bounds, joined by ","; one may be empty. */
      send: RankingQuery & { start_at: string; end_at: string; amount_range: string; event: Numeric }
      reply: PageOf<{ user: RankedUser; value: Numeric }>
    }

    'study_class/userScoreIndex': ScoreLogAction
    'study_class/classScoreIndex': ScoreLogAction
    'partner_camp/userScoreIndex': ScoreLogAction
    'partner_camp/classScoreIndex': ScoreLogAction
    'troop_camp/userScoreIndex': ScoreLogAction
    'community_integral/log': {
      send: Paged & PeriodFields & { value_type: MovementKind; event: Numeric }
      reply: PageOf<{ event_text: string; intro: string; created_at: string; value: Numeric }> & {
        total_amount: Numeric
      }
    }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/rereda/notice': { query: { id: Numeric } }
    'pages/rereda/setPass': { data: { captcha: string } }
    /** `type`: a key of `directories`. */
    'pages/rereda/search': { query: { type: number } }
    /** With an `id`: the correction of a rejected application. */
    'pages/rereda/integral': { query: { id?: Numeric } }
    'pages/rereda/integralDetail': { query: { id: Numeric } }
    /** The class's id. */
    'pages/rereda/classIntegral': { query: { id: Numeric } }
    /** The camp's id, here and on the next two. */
    'pages/rereda/partner': { query: { id: Numeric } }
    'pages/rereda/partnerMyIntegral': { query: { id: Numeric } }
    'pages/rereda/partnerClassIntegral': { query: { id: Numeric } }
  }
}

export interface User {
  nickname: string
  avatar: string
}
export interface Named {
  id: Numeric
  name: string
}
/** An entry of a filter; `value` is its text. */
export interface Keyed {
  key: Numeric
  value: string
}
export interface Honour {
  icon: string
  name?: string
}

/* ---- home and directories ---- */

export interface Profile {
  user: User
  sg_level: string
  sg_honor_levels: Honour[]
  sg_integral: Numeric
  /** In yuan: what the points exchanged so far have brought. */
  exchange_amount: Numeric
}
export interface Mailbox {
  name: string
  job_name: string
  email: string
}
export interface CommunityHome extends Profile {
  sg_banner_list: string[]
  sg_voice_list: Mailbox[]
  /** This and the rest are for the older home. */
  ia_level_name: string
  honor_levels: Honour[]
  month_info: {
    current_month_integral: Numeric
    current_month_exceed_ratio: string
    month_stat: { title: string; value: Numeric }[]
  }
}

export interface DirectoryQuery extends Paged {
  keyword?: string
  province_id?: Numeric
  city_id?: Numeric
  district_id?: Numeric
  /** These two narrow only the members. */
  sg_level_id?: Numeric
  honor_level_id?: Numeric
}
export interface MemberChoices {
  sg_level_list: Named[]
  honor_level_list: (Named & Honour)[]
  default_sg_level_id: Numeric
  default_honor_level_id: Numeric
}
export interface Member extends User {
  sg_level_name: string
  area_name: string
  honor_levels: Honour[]
}
export interface Company {
  service_name: string
  area_name: string
  /** Who is in charge. */
  apply_name: string
}
export interface Partner extends User {
  area_name: string
  last_online_at: string
}

/* ---- the community's own points ---- */

export interface Application {
  apply_integral: Numeric
  reason: string
  /** Full addresses. */
  files: string[]
  /** Why it was rejected. */
  status_desc: string
}
/** `id` is empty for a new one. Each picture is a field of its own. */
export type ApplicationFields = { id: string; reason: string; apply_integral: string } & {
  [picture: `files[${number}]`]: string
}
export interface LedgerRow {
  title: string
  created_at: string
  value: Numeric
}
export interface ApplicationRow extends LedgerRow {
  id: Numeric
  /** 0: under review; 2: rejected; any other: decided. */
  status: number
}
/** `date` is what other logs call `date_value`. */
export type LedgerQuery = Paged & Pick<PeriodFields, 'date_type'> & { date: string }

export interface Tier {
  /** The points that it costs. */
  integral: Numeric
  val: string
}
export interface PointsHome {
  sg_integral: Numeric
  /** `exchange_way` is the number 0 where a tier's `val` is yuan; otherwise `val` describes the reward. */
  exchange_setting: { exchange_list: Tier[]; exchange_way: Numeric }
}

/* ---- rankings and their logs ---- */

/** `order` is a field and a direction: "score,desc". */
type RankingQuery = Paged & { keyword: string; order: string }

export interface ClassHome {
  user: User
  user_score: Numeric
  class: Named | null
  class_score: Numeric
  class_list: Named[]
}
export interface ClassMember {
  user: User
  score: Numeric
  score_text: string
  class: Pick<Named, 'name'> | null
  class_at: string
}

export interface PartnerCamp extends Named {
  thumb: string
  start_at: string
  end_at: string
}
export interface PartnerCampHome {
  user: User
  /** 1 has a badge; empty for who isn't in the camp. */
  status: Numeric
  /** Spelt so by the host. */
  statu_text: string
  user_score: Numeric
  /** The member's group. */
  class: Pick<Named, 'name'> | null
  class_score: Numeric
  status_list: Keyed[]
}
export interface CampMember extends User {
  score_text: string
  status: number
  status_text: string
}
export interface CampGroup {
  name: string
  score_text: string
  user_list: CampMember[]
}

export interface TroopHome {
  user: User
  camp: Pick<Named, 'name'> | null
  user_score: Numeric
  camp_list: Named[]
}
export interface TroopMember {
  user: User
  camp: Pick<Named, 'name'> | null
  score_text: string
  camp_at: string
}

export type RankedUser = User & { level_text: string }
/** Where there is nobody, the host sends anything empty, such as `[]`. */
type TopUser = Partial<User> | null
export interface StandingHome {
  user: RankedUser
  community_integral: Numeric
  day_top_user: TopUser
  month_top_user: TopUser
  year_top_user: TopUser
  event_list: Keyed[]
}

/** Empty: all; 1: gains; 2: deductions. */
export type MovementKind = '' | '1' | '2'
export interface ScoreQuery extends Paged, PeriodFields {
  type?: MovementKind
  order?: string
  class_id?: Numeric
  camp_id?: Numeric
}
export interface ScoreRow {
  intro: string
  /** `score` as it is shown. */
  value: string
  score: Numeric
  created_at: string
}
interface ScoreLogAction {
  send: ScoreQuery
  reply: PageOf<ScoreRow> & { total_score: Numeric }
}
