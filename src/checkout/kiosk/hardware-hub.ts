import './jquery-for-plug-ins';
import jQuery from 'jquery';
import 'signalr';
import { LoggerService } from '../../core/logger/logger.service';

const logger = new LoggerService('HimService');

/** The hub speaks the older of the two SignalR protocols; its client is a plug-in of jQuery. */
export async function printHtml(html: string): Promise<void> {
  const connection = jQuery.hubConnection('http://localhost:7000');
  const hub = connection.createHubProxy('KioskHardwareHub');
  await connection.start();
  logger.log('connection started!');
  logger.log('success yo', await hub.invoke('PrintHtml', 'Posiflex7600', html));
  connection.stop();
}
