import type { PageSample } from '../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/tabBar/user', as },
  { route: 'pages/InvitationCode/InvitationCode', as },

  { route: 'pages/login/login' },
  { route: 'pages/login/setPhone', query: { type: 'resetpwd' } },
  { route: 'pages/login/setPassword', query: { type: 'resetpwd' }, data: { mobile: as, captcha: '1234' } },

  { route: 'pages/template/set/set', as },
  { route: 'pages/template/set/setUnlogin' },
  { route: 'pages/template/set/info', as },
  { route: 'pages/template/set/userName', as, query: { name: '山有木兮' } },
  { route: 'pages/template/set/Account', as },
  { route: 'pages/template/set/checkPassword', as, query: { type: 'mobile' } },
  { route: 'pages/template/set/setphone', as, data: { check_passwd: '123456' } },
  { route: 'pages/template/set/setemail', as, data: { check_passwd: '123456' } },
  { route: 'pages/template/set/setpwd', as, forwardsTo: 'pages/login/setPhone' },
  { route: 'pages/template/set/checkIdentity', as },
  { route: 'pages/template/set/unbound', as, data: { code: '1234' } },
  { route: 'pages/template/set/cancel', as },
  { route: 'pages/template/set/font', as },
  { route: 'pages/template/set/about' },

  { route: 'pages/private/private', as },
  { route: 'pages/private/permission', as },
  { route: 'pages/private/collectList', as },
  { route: 'pages/private/shareList', as },

  { route: 'pages/richtext/richtext', query: { mark: 'activityInstructions' } },
  { route: 'pages/web/rich-text', query: { mark: 'protocol_1' } },
  { route: 'pages/web/xieyi', query: { type: 'privacypolicy' } },
  { route: 'pages/template/contact/contact' },
  { route: 'pages/template/download/download' },
  { route: 'pages/standalone/standalone', as },
]
