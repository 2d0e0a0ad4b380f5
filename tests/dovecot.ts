import { existsSync } from 'node:fs'

/** Debian's mail server, of the package `dovecot-imapd`. */
export const dovecot = '/usr/sbin/dovecot'
export const hasDovecot = () => existsSync(dovecot)
