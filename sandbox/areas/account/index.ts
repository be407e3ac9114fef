import { articleActions } from './articles'
import { loginActions } from './login'
import { settingsActions } from './settings'
import { userActions } from './user'

export const account = {
  ...articleActions,
  ...loginActions,
  ...settingsActions,
  ...userActions,
}
