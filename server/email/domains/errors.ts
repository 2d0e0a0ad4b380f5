import { refusal } from '#server/core/errors.ts'

export const wrongDomain = refusal(400, 'WRONG_DOMAIN', 'This is no domain, such as example.com.')
export const domainOfPlatform = refusal(409, 'DOMAIN_OF_PLATFORM', 'The domain {0} belongs to Ririda.')
export const domainExists = refusal(409, 'DOMAIN_EXISTS', 'The domain {0} is reserved here already.')
export const tooManyDomains = refusal(409, 'TOO_MANY_DOMAINS', 'A workspace can have up to {0} domains.')
export const dnsNotReady = refusal(
  409,
  'DNS_NOT_READY',
  'The DNS records of {0} are not all in place. Check them again before activation.',
)
