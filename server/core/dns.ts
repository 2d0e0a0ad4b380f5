import { Resolver } from 'node:dns/promises'
import type { Settings } from '#server/core/settings.ts'

/**
 * Asks the name servers of this machine, or the one of `DNS_SERVER`: `await openDns(settings).resolve('example.com', 'MX')`. An answer
 * is what Node's own `resolve` gives; it fails with the code ENOTFOUND or ENODATA where there is no such record.
 */
export function openDns({ DNS_SERVER }: Pick<Settings, 'DNS_SERVER'>) {
  const resolver = new Resolver({ timeout: 2000, tries: 2 })
  if (DNS_SERVER) resolver.setServers([DNS_SERVER])
  return { resolve: resolver.resolve.bind(resolver) }
}

/** Whether the DNS has said that there is no such record. With any other error, nobody knows. */
export const isNoRecord = (error: unknown) =>
  ['ENOTFOUND', 'ENODATA'].includes((error as { code?: string } | undefined)?.code ?? '')
