// What the applications for phones and desktops offer to the page that they show. Everything in the client that needs a
// shell asks here. A browser has none of it: every question is then answered with null or false.

import type { ShareBridge } from '#client/core/shares/shareBridge.ts'

/** Answers how to stop. */
type Listen<Events> = <Name extends keyof Events>(
  name: Name,
  listener: (detail: Events[Name]) => void,
) => Promise<() => Promise<void>>

/** The application around the page: where links lead it, and whether the person looks at it. */
export interface AppPlugin {
  on: Listen<{ link: { url: string }; state: { isActive: boolean }; back: { canGoBack: boolean } }>
  /** The link that has started the application. */
  launchUrl: () => Promise<{ url?: string }>
  /** Puts the application behind the others, as a phone does when there is no way further back. */
  minimize: () => Promise<void>
  setBadge: (badge: { count: number }) => Promise<void>
  /** The widgets that the person has put on their home screen. */
  hasSystemWidgets: () => Promise<{ kinds: string[] }>
  /** An empty text clears them. */
  setSystemWidgetSnapshot: (snapshot: { json: string }) => Promise<void>
}

interface StatusBarPlugin {
  setStyle: (bar: { style: 'dark' | 'light' }) => Promise<void>
  /** Only on iOS, where the page shows through the system's own bars. */
  setAppearance?: (look: { dark: boolean; background: string; system: boolean }) => Promise<void>
}

/** Shows the company's own sign-on, apart from this page. Fails if the person closes it. */
interface AuthenticationPlugin {
  authenticate: (attempt: { url: string }) => Promise<{ url: string }>
}

/** Keeps the session's token where no other application can read it. */
export interface SessionPlugin {
  getToken: () => Promise<{ token?: string }>
  setToken: (session: { token: string }) => Promise<void>
}

export interface NativeTransferRequest {
  url: string
  method: string
  /** The file to send, or the one to write: an address inside the application's cache. */
  uploadPath?: string
  downloadPath?: string
  headers: Record<string, string>
  timeout: number
}

export interface NativeTransferResult {
  status: number
  data: unknown
  headers: Record<string, string>
}

export interface TransferNotice {
  id: string
  bytes: number
  total: number
}

/** Transfers that go on while the page sleeps in the background. */
interface TransfersPlugin {
  on: Listen<{ progress: TransferNotice }>
  start: (request: NativeTransferRequest & { id: string }) => Promise<NativeTransferResult>
  status: (transfer: { id: string }) => Promise<TransferNotice>
  cancel: (transfer: { id: string }) => Promise<void>
}

/** Files in the application's cache, by their paths in it. Bytes travel as Base64. */
interface FilesPlugin {
  createFolder: (folder: { path: string }) => Promise<void>
  removeFolder: (folder: { path: string }) => Promise<void>
  write: (file: { path: string; data: string }) => Promise<void>
  append: (file: { path: string; data: string }) => Promise<void>
  read: (file: { path: string }) => Promise<{ data: string }>
  /** Where the system itself finds it. */
  addressOf: (file: { path: string }) => Promise<{ address: string }>
}

interface PresentedFile {
  /** Where the system finds it. */
  uri: string
  mimeType: string
  /** Under this the phone remembers where a saved file lies. */
  savedId?: string
}

/** `cancelled`: the person has changed their mind. `tracked`: the phone knows the file again under its `savedId`. */
export interface PresentationResult {
  mode: string
  tracked?: boolean
}

/** Hands files of the cache to the person: to keep them, or to open them with another application. */
interface FileActionsPlugin {
  save: (file: PresentedFile) => Promise<PresentationResult>
  open: (file: PresentedFile) => Promise<PresentationResult>
  openWith: (file: PresentedFile) => Promise<PresentationResult>
  /** Whether a file still lies in the cache, which the system clears when it needs the room. */
  exists: (file: { path: string }) => Promise<{ exists: boolean }>
  checkSaved: (file: { id: string }) => Promise<{ exists: boolean }>
  openSaved: (file: { id: string }) => Promise<PresentationResult>
}

interface DeliveredNotification {
  id: string
  data: Record<string, unknown>
}

interface PushPlugin {
  on: Listen<{
    token: { token: string }
    failed: { message: string }
    received: DeliveredNotification
    opened: DeliveredNotification
  }>
  environment: () => Promise<{ environment: string; configured: boolean }>
  permission: () => Promise<{ permission: NotificationPermission }>
  requestPermission: () => Promise<{ permission: NotificationPermission }>
  /** The token follows as an event. */
  register: () => Promise<void>
  unregister: () => Promise<void>
  delivered: () => Promise<{ notifications: DeliveredNotification[] }>
  remove: (notifications: { ids: string[] }) => Promise<void>
  /** Only Android sorts notifications into channels. */
  createChannel?: (channel: {
    id: string
    name: string
    importance: number
    vibration: boolean
    visibility: number
  }) => Promise<void>
}

/** What other applications have shared with this one. */
interface IncomingSharesPlugin extends ShareBridge {
  on: Listen<{ changed: object }>
}

export type NativeCallPhase = 'ringing' | 'outgoing' | 'answering' | 'connecting' | 'connected' | 'ending' | 'idle'

export interface NativeCallSnapshot {
  phase: NativeCallPhase
  /** The phone has given its microphone and speaker to the call. */
  audioActive: boolean
  callId?: string
  ringId?: string
  direction?: 'incoming' | 'outgoing'
  callerName?: string
  muted?: boolean
  filteredCallIds?: string[]
  endedCallId?: string
  endedRingId?: string
  outcome?: string
  /** The call as the server knows it. */
  server?: object
}

export type DevicePermission = 'prompt' | 'granted' | 'denied'

/** Calls that ring and run through the phone's own call screen. */
interface CallsPlugin {
  on: Listen<{
    changed: NativeCallSnapshot
    /** The person has asked the phone's assistant to call somebody. */
    asked: { name: string; via: string; createdAt: number }
  }>
  setEnabled: (calls: { enabled: boolean }) => Promise<void>
  registration: () => Promise<{ configured: boolean; token: string; environment: string; diagnostics?: object }>
  snapshot: () => Promise<NativeCallSnapshot>
  incoming: (call: object) => Promise<void>
  outgoing: (call: object) => Promise<void>
  end: (call: { callId: string }) => Promise<void>
  setMuted: (call: { callId: string; muted: boolean }) => Promise<void>
  setSpeaker: (call: { speaker: boolean }) => Promise<void>
  ensureMediaPermission: (media: { audio: boolean; video: boolean; language: string }) => Promise<{ granted: boolean }>
  /** Only on iOS. */
  siriPermission?: () => Promise<{ siri: DevicePermission }>
  requestSiriPermission?: () => Promise<void>
  setSiriCallingNames: (people: { names: string[] }) => Promise<void>
  microphonePermission: () => Promise<{ microphone: DevicePermission }>
  cameraPermission: () => Promise<{ camera: DevicePermission }>
  bluetoothPermission: () => Promise<{ bluetooth: DevicePermission }>
  requestMicrophonePermission: () => Promise<void>
  requestCameraPermission: () => Promise<void>
  requestBluetoothPermission: () => Promise<void>
}

export interface ShellPlugins {
  RiridaApp: AppPlugin
  RiridaStatusBar: StatusBarPlugin
  RiridaSession: SessionPlugin
  RiridaAuthentication: AuthenticationPlugin
  RiridaTransfers: TransfersPlugin
  /** Older shells have only the first part of it: see `hasFileActions`. */
  RiridaFiles: FilesPlugin & FileActionsPlugin
  RiridaPush: PushPlugin
  RiridaIncomingShares: IncomingSharesPlugin
  RiridaCalls: CallsPlugin
}

/** What a phone's shell puts into the window before the page's scripts run. Older ones lack some of the plugins. */
interface PhoneShell {
  platform: 'ios' | 'android'
  plugins: Partial<ShellPlugins>
}

/** What the desktop shell of Apple's systems listens to. It answers each message. */
interface MessageHandlers {
  riridaTransferActivity: { action: 'begin' | 'end'; id: string }
  riridaIncomingShares: { method: string; id?: string; index?: number; offset?: number }
  riridaWidgets: { method: string; json?: string }
  riridaMediaAccess: { action: 'prepare' | 'retry'; kind: 'microphone' | 'camera' }
  riridaSavedFiles: { method: string; id: string; url?: string; name?: string; size?: number; modified?: number }
}

/** The way to the desktop shell of Windows, which answers with messages of its own. */
export interface WindowsHost extends EventTarget {
  postMessage: (message: string) => void
  /** Newer versions take files along with a message. */
  postMessageWithAdditionalObjects?: (message: string, files: File[]) => void
}

declare global {
  interface Window {
    riridaShell?: PhoneShell
    webkit?: {
      messageHandlers?: {
        [Name in keyof MessageHandlers]?: { postMessage: (message: MessageHandlers[Name]) => Promise<unknown> }
      }
    }
    chrome?: { webview?: WindowsHost }
  }
}

/** The phone's system, or null outside of a phone's shell. */
export const phonePlatform = () => window.riridaShell?.platform ?? null

/** A part of the phone's shell, or null where it is not there. */
export const shellPlugin = <Name extends keyof ShellPlugins>(name: Name): ShellPlugins[Name] | null =>
  window.riridaShell?.plugins[name] ?? null

/** The same for code that runs only where it is there. */
export function requireShellPlugin<Name extends keyof ShellPlugins>(name: Name): ShellPlugins[Name] {
  const plugin = shellPlugin(name)
  if (!plugin) throw Object.assign(new Error(`There is no ${name} here`), { code: 'NOT_IN_SHELL' })
  return plugin
}

/** Whether the shell can send and fetch files while the page sleeps in the background. */
export const hasNativeTransfer = () => !!shellPlugin('RiridaTransfers') && !!shellPlugin('RiridaFiles')

/** Whether the shell lets people keep files and open them. */
export const hasFileActions = () => !!shellPlugin('RiridaFiles')?.openSaved

/** Where the desktop shell of Apple's systems takes these messages, or null. */
export const appleHandler = <Name extends keyof MessageHandlers>(name: Name) =>
  window.webkit?.messageHandlers?.[name] ?? null

/** The desktop shell of Windows, or null. */
export const windowsHost = () => (navigator.userAgent.includes('RiridaDesktopFiles/') && window.chrome?.webview) || null

export const isWindowsDesktopShell = () => !!windowsHost()

/** Newer versions of it show the page's notifications as those of the system, and can ask for the permission again. */
export const hasNotificationBridge = () =>
  isWindowsDesktopShell() && navigator.userAgent.includes('RiridaNotifications/')

/** The desktop shell of Apple's systems is known by the messages that it takes. */
export const isAppleDesktopShell = () =>
  (['riridaTransferActivity', 'riridaIncomingShares', 'riridaWidgets'] as const).some(appleHandler)
