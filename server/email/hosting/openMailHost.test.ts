import { generateKeyPairSync } from 'node:crypto'
import { once } from 'node:events'
import { mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { type AddressInfo, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { createTransport } from 'nodemailer'
import { expect, onTestFinished, test, vi } from 'vitest'
import { openMailHost } from '#server/email/hosting/openMailHost.ts'

const certificate = `-----BEGIN CERTIFICATE-----
MIIBijCCAS+gAwIBAgIULWx4J7qoB0uqBZ6PFiOj5h6E7lowCgYIKoZIzj0EAwIw
GTEXMBUGA1UEAwwObXguZXhhbXBsZS5jb20wIBcNMjcwMTAzMTYzNDU4WhgPMjEy
NjEyMTAxNjM0NThaMBkxFzAVBgNVBAMMDm14LmV4YW1wbGUuY29tMFkwEwYHKoZI
zj0CAQYIKoZIzj0DAQcDQgAE8Ckg5zl7kY2kvcckpgg6u0fn1HwrudprjbLNqEaB
G2a+mQw1RbMKNsKIeekx+VeBbpjRnJmj8OVCYlGa7JQriaNTMFEwHQYDVR0OBBYE
FAtuN1VDYGTckn/ieA3lOVPrUF6HMB8GA1UdIwQYMBaAFAtuN1VDYGTckn/ieA3l
OVPrUF6HMA8GA1UdEwEB/wQFMAMBAf8wCgYIKoZIzj0EAwIDSQAwRgIhAM88rp4b
ctIf7zbrQ3/25fCWeukUdkPc+nKADy0P5RpFAiEAoMbShxQ6qhfuwxQwqlz7ETOh
q+MfHCjShJ6VmiKNKP8=
-----END CERTIFICATE-----`
const key = `-----BEGIN PRIVATE KEY-----
MIGHAgEAMBMGByqGSM49AgEGCCqGSM49AwEHBG0wawIBAQQgcbqSeJtmb+Zu8l1j
MdJ1pS5iqIcxfR5aC+zPWj1mYaqhRANCAATwKSDnOXuRjaS9xySmCDq7R+fUfCu5
2muNss2oRoEbZr6ZDDVFswo2woh56TH5V4FumNGcmaPw5UJiUZrslCuJ
-----END PRIVATE KEY-----`

test('mail goes on coming encrypted while only the key of a renewed certificate is there, and the server goes on', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'mail-host-'))
  const files = { certificate: join(folder, 'certificate.pem'), key: join(folder, 'key.pem') }
  writeFileSync(files.certificate, certificate)
  writeFileSync(files.key, key)
  const free = createServer().listen(0, '127.0.0.1')
  await once(free, 'listening')
  const { port } = free.address() as AddressInfo
  free.close()

  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const hosted = { host: 'mx.example.com', listen: '127.0.0.1', port, ...files }
  const close = await openMailHost({ folder, settings: { HOSTED_MAIL: hosted } } as Parameters<typeof openMailHost>[0])
  onTestFinished(async () => {
    vi.useRealTimers()
    await close()
    rmSync(folder, { recursive: true })
  })
  const { privateKey } = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  writeFileSync(files.key, privateKey.export({ type: 'pkcs8', format: 'pem' }))
  utimesSync(files.certificate, 1, 1)
  vi.advanceTimersByTime(60_000)
  await setTimeout(100)
  const sender = createTransport({ host: '127.0.0.1', port, requireTLS: true, tls: { rejectUnauthorized: false } })
  expect(await sender.verify()).toBe(true)
})
