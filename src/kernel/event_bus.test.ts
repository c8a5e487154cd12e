/*
 * Checks when the event bus calls its listeners and which of them an event reaches. Delivery waits
 * for a microtask, so each test lets a timeout pass before it reads what was collected.
 */
import { expect, test } from 'vitest'
import { EventBusUtils, EventMessage } from './event_bus'
import { setErrorReporter } from './logger'

test('events arrive in their order after the firing code, at those who listen', async () => {
  const log: unknown[] = []
  setErrorReporter((error) => log.push(String(error)))
  // Reaches nobody, because `fire()` takes its list of listeners at the moment of the call.
  EventBusUtils.fire('login', { type: 0 })
  const stopFailing = EventBusUtils.listen({
    login: () => {
      throw new Error('one fails')
    },
  })
  const stop = EventBusUtils.listen({
    login: ({ type }) => {
      log.push(`login ${type}`)
      EventBusUtils.fire('network')
    },
    network: () => log.push('network'),
  })
  EventBusUtils.fire('login', { type: 1 })
  EventBusUtils.fire('login', { type: 2 })
  log.push('fired')
  await new Promise((done) => setTimeout(done))
  stopFailing()
  stop()
  EventBusUtils.fire('login', { type: 3 })
  await new Promise((done) => setTimeout(done))
  const failure = 'Error: one fails'
  // Both logins were queued before the first was delivered, so the two `network` events fired by
  // the handler come after `login 2`. The failing listener was added first, and its error doesn't
  // keep the next one from running.
  expect(log).toEqual(['fired', failure, 'login 1', failure, 'login 2', 'network', 'network'])
})

test('a listener to all gets every event, a listener to a class only its events', async () => {
  class Lifecycle {}
  const all: object[] = []
  const some: object[] = []
  const bus = EventBusUtils.getInstance()
  const stops = [bus.on(null, (event) => all.push(event)), bus.on(Lifecycle, (event) => some.push(event))]
  bus.fire(new Lifecycle())
  EventBusUtils.fire('doubletap')
  await new Promise((done) => setTimeout(done))
  for (const stop of stops) stop()
  expect(all).toEqual([new Lifecycle(), new EventMessage('doubletap')])
  expect(some).toEqual([new Lifecycle()])
})
