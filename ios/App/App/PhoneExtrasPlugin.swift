import Capacitor
import Photos
import UIKit

/// What the app needs of the phone and no package offers.
@objc(PhoneExtrasPlugin)
public class PhoneExtrasPlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "PhoneExtrasPlugin"
    public let jsName = "PhoneExtras"
    public let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "openSocket", returnType: CAPPluginReturnCallback),
        CAPPluginMethod(name: "closeSocket", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "wifiAddress", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "downloadDirectory", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "download", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "enableBackgroundExecution", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "disableBackgroundExecution", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "authenticate", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "photoAccess", returnType: CAPPluginReturnPromise)
    ]

    private var backgroundTask = UIBackgroundTaskIdentifier.invalid

    private let sockets = NSMapTable<NSString, LiveSocket>.strongToWeakObjects()

    // MARK: - Sockets

    /// Tells the socket's events until it is closed; the call's identifier names it.
    @objc func openSocket(_ call: CAPPluginCall) {
        call.keepAlive = true
        let socket = LiveSocket(call: call)
        guard let address = URL(string: call.getString("address") ?? ""),
              address.host != nil, ["ws", "wss"].contains(address.scheme) else {
            socket.end(failed: true)
            return
        }
        let name: String = call.callbackId
        sockets.setObject(socket, forKey: name as NSString)
        socket.open(address, origin: call.getString("origin") ?? "")
    }

    @objc func closeSocket(_ call: CAPPluginCall) {
        let name = call.getString("socket") ?? ""
        sockets.object(forKey: name as NSString)?.close()
        call.resolve()
    }

    // MARK: - Network

    @objc func wifiAddress(_ call: CAPPluginCall) {
        if let address = findWifiAddress() {
            call.resolve(["address": address])
        } else {
            call.resolve()
        }
    }

    private func findWifiAddress() -> String? {
        var list: UnsafeMutablePointer<ifaddrs>?
        guard getifaddrs(&list) == 0, let first = list else { return nil }
        defer { freeifaddrs(first) }

        for entry in sequence(first: first, next: { $0.pointee.ifa_next }) {
            let interface = entry.pointee
            guard String(cString: interface.ifa_name) == "en0",
                  let address = interface.ifa_addr,
                  address.pointee.sa_family == UInt8(AF_INET) else { continue }
            var text = [CChar](repeating: 0, count: Int(NI_MAXHOST))
            let length = socklen_t(address.pointee.sa_len)
            guard getnameinfo(address, length, &text, socklen_t(text.count), nil, 0, NI_NUMERICHOST) == 0 else {
                continue
            }
            return String(cString: text)
        }
        return nil
    }

    // MARK: - Files

    private var directory: URL {
        FileManager.default.urls(for: .documentDirectory, in: .userDomainMask)[0]
    }

    @objc func downloadDirectory(_ call: CAPPluginCall) {
        call.resolve(["path": directory.path])
    }

    @objc func download(_ call: CAPPluginCall) {
        let target = URL(fileURLWithPath: call.getString("path") ?? "").standardizedFileURL
        // File names come from outside: they may not lead out of the directory.
        guard target.deletingLastPathComponent().path == directory.standardizedFileURL.path,
              let access = DeviceAccess(address: call.getString("address") ?? "") else {
            call.reject("Download failed")
            return
        }
        access.selfSigned = call.getArray("selfSigned", String.self) ?? []

        var request = URLRequest(url: access.address)
        for (name, value) in call.getObject("headers") ?? [:] {
            request.setValue(value as? String, forHTTPHeaderField: name)
        }
        access.download(request, to: target) { succeeded in
            if succeeded {
                call.resolve(["address": target.absoluteString])
            } else {
                call.reject("Download failed")
            }
        }
    }

    // MARK: - Background execution

    @objc func enableBackgroundExecution(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            self.endBackgroundTask()
            self.backgroundTask = UIApplication.shared.beginBackgroundTask { [weak self] in
                self?.endBackgroundTask()
            }
            call.resolve()
        }
    }

    @objc func disableBackgroundExecution(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            self.endBackgroundTask()
            call.resolve()
        }
    }

    private func endBackgroundTask() {
        guard backgroundTask != .invalid else { return }
        UIApplication.shared.endBackgroundTask(backgroundTask)
        backgroundTask = .invalid
    }

    // MARK: - HTTP authentication

    @objc func authenticate(_ call: CAPPluginCall) {
        guard let access = DeviceAccess(address: call.getString("address") ?? "") else {
            call.resolve(["authenticated": false])
            return
        }
        // A device on the home network is reached by its address, for which no authority signs.
        access.selfSigned = [access.address.host ?? ""]
        access.account = URLCredential(
            user: call.getString("username") ?? "",
            password: call.getString("password") ?? "",
            persistence: .forSession
        )
        access.signIn { succeeded in
            call.resolve(["authenticated": succeeded])
        }
    }

    // MARK: - Photo library

    @objc func photoAccess(_ call: CAPPluginCall) {
        let answer = { (status: PHAuthorizationStatus) in
            call.resolve(["granted": status == .authorized])
        }
        if call.getBool("ask") ?? false {
            PHPhotoLibrary.requestAuthorization(for: .readWrite, handler: answer)
        } else {
            answer(PHPhotoLibrary.authorizationStatus(for: .readWrite))
        }
    }
}
