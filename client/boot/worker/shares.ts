import {
  CREATED_HEADER,
  fitsShareLimits,
  INCOMING_SHARE_PATH,
  INCOMING_SHARES_CACHE,
  isShareExpired,
} from '#common/shares/incoming.ts'

async function receive(request: Request) {
  const form = await request.formData()
  const files = form.getAll('files').filter(entry => typeof entry !== 'string')
  if (!fitsShareLimits(files.map(({ size }) => size))) return '/Chat?incomingShareError=limit'

  const cache = await caches.open(INCOMING_SHARES_CACHE)
  const now = Date.now()
  for (const key of await cache.keys()) {
    const kept = await cache.match(key)
    if (isShareExpired(kept?.headers.get(CREATED_HEADER) ?? null, now)) await cache.delete(key)
  }
  const share = new Response(form)
  share.headers.set(CREATED_HEADER, String(now))
  await cache.put(new URL(INCOMING_SHARE_PATH + crypto.randomUUID(), request.url), share)
  return '/Chat?incomingShare=1'
}

/** Keeps what the system hands over, and opens the page that asks where it is to go. Nothing leaves the device yet. */
export async function receiveSharedContent(request: Request) {
  const path = await receive(request).catch(() => '/Chat?incomingShareError=storage')
  return Response.redirect(new URL(path, request.url), 303)
}
