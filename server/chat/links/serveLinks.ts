import { z } from 'zod'
import type * as functions from '#common/chat/functions.ts'
import { rememberLinkPreviews } from '#server/chat/links/rememberLinkPreviews.ts'
import { signedIn } from '#server/core/access.ts'
import type { Registry } from '#server/core/feature.ts'
import { publicFetch } from '#server/core/outside/publicFetch.ts'

export function serveLinks(f: Registry<typeof functions>) {
  const findPreview = rememberLinkPreviews(publicFetch)
  f.function('getChatLinkPreview', { input: { url: z.string().max(2048) }, access: signedIn }, async ({ url }, c) => ({
    preview: await findPreview(url, c.caller.account),
  }))
}
