import { once } from 'node:events'
import { connect, createServer, type AddressInfo, type Socket } from 'node:net'
import { setTimeout as pause } from 'node:timers/promises'
import type { Page } from '@playwright/test'

const PACKET = 1_400

export async function slowFourTimes(page: Page) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
}

/**
 * A poor line to a server on this machine: so many kilobits in a second, so many milliseconds there and back. What the
 * browser emulates itself does not hold up the messages of a web socket.
 */
export async function poorLineTo(server: string, kilobits: number, roundTrip: number) {
  const up = oneWay(kilobits / 8, roundTrip / 2)
  const down = oneWay(kilobits / 8, roundTrip / 2)
  const line = createServer((browser) => {
    const site = connect(Number(new URL(server).port), '127.0.0.1')
    up(browser, site)
    down(site, browser)
  }).listen(0, '127.0.0.1')
  await once(line, 'listening')
  return { address: `http://localhost:${(line.address() as AddressInfo).port}`, close: () => line.close() }
}

interface Flow {
  to: Socket
  waiting: Buffer
  isOver?: boolean
}

/** All connections share its width: each sends a packet by turns. */
function oneWay(bytesInMillisecond: number, delay: number) {
  const flows: Flow[] = []
  let isBusy = false

  async function send() {
    if (isBusy) return
    isBusy = true
    for (let freeAt = performance.now(), flow; (flow = flows[0]);) {
      const { to } = flow
      const packet = flow.waiting.subarray(0, PACKET)
      freeAt += packet.length / bytesInMillisecond
      await pause(freeAt - performance.now())
      flow.waiting = flow.waiting.subarray(packet.length)
      flows.shift()
      if (flow.waiting.length) flows.push(flow)
      const isLast = flow.isOver && !flow.waiting.length
      setTimeout(() => (isLast ? to.end(packet) : to.write(packet)), delay)
    }
    isBusy = false
  }

  return (from: Socket, to: Socket) => {
    const flow: Flow = { to, waiting: Buffer.alloc(0) }
    function join() {
      if (!flows.includes(flow)) flows.push(flow)
      void send()
    }
    from.on('data', (bytes) => {
      flow.waiting = Buffer.concat([flow.waiting, bytes])
      join()
    })
    from.on('close', () => {
      flow.isOver = true
      join()
    })
    from.on('error', () => to.destroy())
    // What the browser has given up does not travel on.
    to.on('close', () => (flow.waiting = Buffer.alloc(0)))
  }
}
