import { once } from 'node:events'
import { appendFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import DNS from 'dns2'

const { Packet } = DNS
const NO_SUCH_NAME = 3
const host = '127.0.0.1'

/** What there is from the start. Who writes from mail.test does so from this machine. */
const first = `# What the name server of this machine answers: a name, a type and a value on each line.
mail.test          MX  10 mx.mail.test
mx.mail.test       A   ${host}
mail.test          TXT v=spf1 ip4:${host} -all
_dmarc.mail.test   TXT v=DMARC1; p=quarantine
ririda.test        MX  10 mx.mail.test
ririda.test        TXT v=spf1 ip4:${host} -all
`

/** One line of the file. */
function readRecord(line: string) {
  const [, name = '', type = '', value = ''] = /^\s*([^\s#]\S*)\s+([a-z]+)\s+(.+?)\s*$/i.exec(line) ?? []
  return name ? [{ name: name.toLowerCase().replace(/\.$/, ''), type: type.toUpperCase(), value }] : []
}

const fieldsOf: Record<string, (value: string) => Partial<DNS.Packet.Resource>> = {
  A: address => ({ address }),
  AAAA: address => ({ address }),
  CNAME: domain => ({ domain }),
  NS: ns => ({ ns }),
  MX(value) {
    const [priority, exchange] = value.split(/\s+/)
    return { priority: Number(priority), exchange }
  },
  // Each part of one has 255 bytes at most.
  TXT: value => ({ data: value.replace(/^"(.*)"$/, '$1').match(/.{1,255}/gsu) ?? [''] }),
}

/**
 * A name server of this machine. It answers from the file `dns.txt` in this folder, which anybody can edit while it runs, and
 * knows no other names.
 */
export async function startNameServer(folder: string) {
  mkdirSync(folder, { recursive: true })
  const file = join(folder, 'dns.txt')
  if (!existsSync(file)) writeFileSync(file, first)

  const server = DNS.createUDPServer((request, send) => {
    const answer = Packet.createResponseFromRequest(request)
    const [question] = request.questions
    const known = readFileSync(file, 'utf8')
      .split('\n')
      .flatMap(readRecord)
      .filter(({ name }) => name === question?.name.toLowerCase())
    for (const { type, value } of known)
      if (Packet.TYPE[type as keyof typeof Packet.TYPE] === question!.type && fieldsOf[type])
        answer.answers.push(Packet.createResourceFromQuestion(question!, { ttl: 0, ...fieldsOf[type](value) }))
    if (!known.length) answer.header.rcode = NO_SUCH_NAME
    send(answer).catch(console.error)
  })
  server.bind(0, host)
  await once(server, 'listening')
  return {
    /** By these, a server asks this one. */
    settings: { DNS_SERVER: `${host}:${(server.address() as AddressInfo).port}` },
    /** Adds a line, such as "linden.test TXT v=spf1 -all". */
    publish: (line: string) => appendFileSync(file, `${line}\n`),
    /** Takes away all that is said of a name. */
    withdraw(name: string) {
      const lines = readFileSync(file, 'utf8').split('\n')
      writeFileSync(file, lines.filter(line => readRecord(line)[0]?.name !== name).join('\n'))
    },
    stop: () => server.close(),
  }
}
