import { request, Unanswered, type Options } from '@/config/request'

export const getUserInfo = (options?: Pick<Options, 'isLogin'>) =>
  request('User/index', {}, { isReturn: 1, ...options })
/** True if the host no longer accepts the login that the phone still holds. */
export const isLoginForgotten = () =>
  getUserInfo({ isLogin: 2 }).then(
    () => false,
    error => error instanceof Unanswered && error.why === 'login',
  )
