import { httpClient } from '#client/core/http/httpClient.ts'
import type { ServiceStatus } from '#common/platform/maintenance.ts'

// What anybody may read, signed in or not. None of it is ever served again.

export const maintenance = {
  async getStatus() {
    const { data } = await httpClient.get<ServiceStatus>('/maintenance', {
      timeout: 4_000,
      skipAuthRedirect: true,
      headers: { 'Cache-Control': 'no-cache', Pragma: 'no-cache' },
    })
    return data
  },
}

export interface ClipShareItem {
  id: string
  name?: string
  /** Plays the film for its length and an hour. */
  playback_url?: string
  /** Saves it. */
  download_url?: string
  mime_type?: string
  duration_ms?: number
}

/** What a link to a clip, or to a folder of clips, shows. */
export interface ClipShare {
  type?: string
  name?: string
  items: ClipShareItem[]
}

export const clipShares = {
  /** Lets whoever gets the link see a clip, or a folder of them. */
  create: async (share: { resourceType: 'clip' | 'folder'; resourceId: string }) =>
    (await httpClient.post<{ token: string }>('/clip-shares', share)).data,

  /** Another installation may keep the clip: `publicUrl` is its address. It gets no token, which is none of its business. */
  async get(token: string, { publicUrl }: { publicUrl?: string } = {}) {
    const path = `/public/clips/${encodeURIComponent(token)}`
    try {
      return checkClip((await httpClient.get(path)).data)
    } catch (error) {
      if (!publicUrl) throw error
      try {
        const response = await fetch(new URL(`/api${path}`, publicUrl), { credentials: 'omit' })
        return checkClip(await response.json())
      } catch {
        throw error
      }
    }
  },
}

type ClipAnswer = { share?: ClipShare; data?: { share?: ClipShare } } | null

function checkClip(answer: ClipAnswer) {
  const share = answer?.data?.share ?? answer?.share
  if (!share || !Array.isArray(share.items)) throw new Error('Invalid public clip response')
  return share
}
