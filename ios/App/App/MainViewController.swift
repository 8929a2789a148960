import Capacitor
import UIKit

class MainViewController: CAPBridgeViewController {

    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(PhoneExtrasPlugin())
        // Only the camera's pages ask for landscape.
        supportedOrientations = [UIInterfaceOrientation.portrait.rawValue]
    }
}
