import { usePreference } from '#client/core/device/usePreference.ts'

/** Beside the conversation, in a window above it, or in its place. */
export type ThreadView = 'side' | 'popup' | 'full'

const readView = (stored: unknown): ThreadView => (stored === 'popup' || stored === 'full' ? stored : 'side')

export const useThreadView = () => usePreference('chat-thread-view-mode-v3', readView)
