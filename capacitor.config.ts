import { existsSync, readFileSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import { loadEnv } from 'vite'

const env = loadEnv('production', '.', ['VITE_', 'APP_'])

const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as { dependencies: Record<string, string> }
const plugins = Object.keys(dependencies).filter(name => /capacitor(?!\/(core|android|ios)$)/.test(name))
// Without its service's file, the push plugin crashes an Android app when it registers.
const hasPushService = existsSync('android/app/google-services.json')

export default {
  appId: env.APP_ID!,
  appName: '澄岫视界',
  webDir: '.cache/native',
  backgroundColor: '#ffffff',
  android: {
    includePlugins: plugins.filter(name => hasPushService || name !== '@capacitor/push-notifications'),
  },
  // The pages scroll inside the web view, and keep clear of the status bar by themselves.
  ios: { contentInset: 'never', scrollEnabled: false, allowsLinkPreview: false },
  plugins: {
    // The app hides it when its first page stands.
    SplashScreen: { launchAutoHide: false, launchFadeOutDuration: 0, backgroundColor: '#ffffff' },
    // "LIGHT" is the style for a light background: dark text.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
    CapacitorWechat: { appId: env.VITE_WECHAT_APP!, universalLink: env.APP_UNIVERSAL_LINK! },
  },
} satisfies CapacitorConfig
