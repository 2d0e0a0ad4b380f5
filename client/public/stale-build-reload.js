// The server sends this in place of a script from an older build. It fails as a missing script does, so that the running
// application finds its own way on. It never reloads by itself: somebody may be in a call.

async function refreshAssetAndReload() {
  try {
    // Some browsers would take the failed script from their memory again.
    const answer = await fetch(import.meta.url, { cache: 'reload', signal: AbortSignal.timeout(2500) })
    await answer.text()
  } catch {
    // The new start page may no longer ask for it.
  }
  location.reload()
}

/** Only where the application never started: the page is empty then. */
function offerReload() {
  const root = document.getElementById('root')
  if (!root || root.hasChildNodes()) return
  const isPersian = document.documentElement.lang === 'fa'
  const notice = document.createElement('div')
  notice.setAttribute('role', 'alert')
  notice.style.cssText =
    'position:fixed;inset:0;z-index:2147483647;display:grid;place-content:center;justify-items:center;gap:16px;padding:24px;text-align:center;font:15px/1.6 var(--rd-font);color:var(--rd-text);background:var(--rd-bg)'
  const button = document.createElement('button')
  button.textContent = isPersian ? 'بارگذاری دوباره' : 'Reload'
  button.style.cssText =
    'min-height:44px;padding:0 24px;border:0;border-radius:7px;font:inherit;color:var(--color-onPrimary);background:var(--rd-primary)'
  button.onclick = refreshAssetAndReload
  notice.append(
    isPersian
      ? 'نسخهٔ تازه‌ای از ریریدا آماده است. هر وقت آماده بودید، صفحه را دوباره بارگذاری کنید.'
      : 'A Ririda update is ready. Reload when you are ready to continue.',
    button,
  )
  root.append(notice)
}

if (window.__riridaRequestSafeReload) window.__riridaRequestSafeReload('missing-asset')
else if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', offerReload)
else offerReload()

throw Object.assign(new Error('Failed to fetch dynamically imported module: stale Ririda asset'), {
  refreshAssetAndReload,
})
